// Plays the page in a phone's browser, as a family meets it: node page.mjs SITE
import assert from "node:assert/strict";
import { existsSync, mkdtempSync, readFileSync, rmSync, statSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { test, after } from "node:test";
import { Phone, pause, serve } from "./browser.mjs";

const site = await serve(process.env.SITE), profile = mkdtempSync(join(tmpdir(), "pellavo-page-"));
let phone;
after(async () => {
    await phone?.close();
    site.close();
    rmSync(profile, { recursive: true, force: true });
});

// What a browser gets of a file by http://
const sizeOf = file => statSync(existsSync(file + ".gz") ? file + ".gz" : file).size;

test("it opens without shared memory, and with little", async () => {
    phone = await Phone.open(profile);
    await phone.visit(site.address);
    assert.equal(await phone.run("return crossOriginIsolated"), false, "a WebView has none");
    const folder = process.env.SITE, lines = readFileSync(join(folder, "files.txt"), "utf8").trim().split("\n").map(line => line.split(" "));
    let size = sizeOf(join(folder, "pellavo-page.wasm")) + sizeOf(join(folder, "pellavo-page.js"));
    for (const when of ["first", "home"]) {
        size += lines.filter(line => line[2] == when).reduce((sum, line) => sum + sizeOf(join(folder, "files", line.slice(3).join(" "))), 0);
        console.log(`${when}: ${(size / 1e6).toFixed(1)} MB`);
    }
    assert(size < 30e6, "at 20 Mbit/s the home would come after more than 12 s");
});

test("a new child is asked, and comes home", () => phone.enter());

test("the day's film plays, and opens the first game", async () => {
    for (const words of ["Words/Hello", "Words/Begin"]) {
        await phone.see(words);
        await phone.tapAt("0,0");
    }
    await phone.tapTo("Today/Panel/Start", "Road/Video");
    await pause(1);
    await phone.tapAt("0,-700"); // The hand has shown the way.
    await phone.tapTo("Road/Video", "VideoPlayUPNode");
    const film = async what => Number(await phone.say(`said = find("VideoPlayUPNode").videoPlayer:${what}`));
    await phone.until(async () => await film("Position()") > 2, "the film to play");
    const from = await film("Frame()"), begin = Date.now();
    await pause(3);
    console.log(`the film showed ${((await film("Frame()") - from) / (Date.now() - begin) * 1000).toFixed(1)} of its 15 pictures a second`);
    await phone.say(`local film = find("VideoPlayUPNode").videoPlayer film:SetPosition(film:Length() - 2)`);
    await phone.see("看完啦！");
    await pause(1);
    await phone.tapAt("0,0");
    await phone.see("Video/Done");
});

test("a game of the plan is won by taps", async () => {
    await phone.tapTo("Road/Game1", "GameReadyNode/Play");
    await pause(1);
    if (await phone.where("GameReadyNode/Guide"))
        await phone.tapAt("0,0");
    await phone.tap("GameReadyNode/Play");
    const id = await phone.until(() => phone.say("said = '' for i = 1, 40 do if visible('SingleGame' .. i) then said = i end end"), "a game");
    await phone.run("history.back()"); // The menu opens, and goes.
    await phone.see("GameMenuNode");
    await phone.run("history.back()");
    await phone.until(async () => !await phone.where("GameMenuNode"), "the game to go on");
    await phone.run("store.close()"); // as phones do now and then
    await phone.play(id);
    await phone.see("LibertyPnl");
    assert.equal(await phone.say("said = playing().stars"), "3");
    const memory = await phone.run("return { page: performance.memory.usedJSHeapSize, program: Module.HEAPU8.length }");
    console.log(`in game ${id}: ${(memory.program / 1e6).toFixed()} MB of the program, ${(memory.page / 1e6).toFixed()} MB of the page`);
    assert(memory.program + memory.page < 300e6);
});

// GAMES="1 9 14" plays these, too.
for (const id of (process.env.GAMES ?? "").split(" ").filter(Boolean))
    test(`game ${id} is won by taps`, async () => {
        await phone.say(`start_game(${id}, 1, 1)`);
        await phone.see("SingleGame" + id);
        await phone.play(id);
        assert.equal(await phone.say("said = playing().stars"), "3");
    });

// As if the browser could not open its store as often as this: it refuses an older version than what lies there.
async function openAgain(failures = 0) {
    await phone.close();
    phone = await Phone.open(profile, { before: `{
        const open = IDBFactory.prototype.open;
        let failures = ${failures};
        IDBFactory.prototype.open = function (name, version) { return open.call(this, name, failures-- > 0 ? 1 : version); };
    }` });
    await phone.visit(site.address);
}
const coins = () => phone.say("said = UserInfoModel.Instance():other().goldNum");

test("the characters of rare names come before one is read", () => phone.until(() => phone.run(`return caches.open("pellavo").then(cache =>
    cache.match(files.get("bundles/Android/font/tivoraround-heavy-rare").url)).then(Boolean)`), "the characters"));

test("all is there when the browser opens again", async () => {
    const won = await phone.until(async () => Number(await coins()), "coins");
    await pause(2); // It is kept each second.
    await openAgain(1);
    await phone.see("TrainPanl");
    await phone.until(async () => Number(await coins()) == won, "the coins that were won");
});

test("while the store cannot be opened, the family reads so, and nothing is written over", async () => {
    const won = await coins();
    await openAgain(1e9);
    await phone.tapAway("AlertTip/Panel/Sure");
    await phone.see("Consent/Sure");
    await pause(2);
    await openAgain();
    await phone.see("TrainPanl");
    await phone.until(async () => await coins() == won, "the coins that were won");
});

test("after its host has laid a newer page, the open one asks for a tap", async () => {
    await phone.run(`files.forEach(file => file.path.includes("/singlegame30/") && (file.sign = "0".repeat(12)))`);
    await phone.say("start_game(30, 1, 1)");
    await phone.until(() => phone.run(`return !!ended && document.getElementById("wait").style.display == ""`), "the page to say so");
    await phone.visit(site.address);
    await phone.see("TrainPanl");
});

test("the rest room plays music", async () => {
    await phone.tapTo("Ways/SignIn", "SigninNode"); // A hand points there.
    await phone.until(async () => {
        await phone.run("onBack()");
        await pause(1);
        return !await phone.where("SigninNode");
    }, "the home");
    await phone.draw(["0,-500", "0,600"]);
    await pause(1);
    await phone.tapTo("More/Listen", "RestRootNode");
    await phone.until(() => phone.say("said = '' for _, sound in ipairs(sounds()) do if sound.clip:find('.mp3', 1, true) then said = sound.clip end end"), "music");
    assert.equal(await phone.run("return Module.loudspeaker.state"), "running");
});

test("a game that could not come without a network comes at the next tap", async () => {
    await phone.run(`const own = fetch; fetch = () => Promise.reject(new Error("no network")); setTimeout(() => fetch = own, 1000)`);
    for (const wait of [3, 0]) {
        await phone.say("start_game(29, 1, 1)");
        await pause(wait);
    }
    await phone.see("SingleGame29");
});

test("what a newer page had there comes anew after its host has taken it back", async () => {
    await phone.run(`return caches.open("pellavo").then(cache => Promise.all([...files.values()]
        .filter(file => file.path.includes("/singlegame30/")).map(file => cache.put(file.url, new Response("newer")))))`);
    await phone.say("start_game(30, 1, 1)");
    await phone.see("SingleGame30");
});

test("nothing went wrong unseen", async () => assert.deepEqual(await phone.errors(), []));

test("after a slow first visit it opens without a network", async () => {
    await phone?.close();
    rmSync(profile, { recursive: true, force: true });
    phone = await Phone.open(profile);
    await phone.command("Network.enable", {});
    await phone.command("Network.emulateNetworkConditions", { offline: false, latency: 0, downloadThroughput: 60000, uploadThroughput: -1 });
    await phone.visit(site.address);
    await phone.until(() => phone.run(`return caches.match("files.txt").then(Boolean)`), "the worker to keep what came before it");
    await pause(1);
    await phone.close();
    site.close();
    phone = await Phone.open(profile);
    await phone.visit(site.address);
    await phone.see("Consent/Sure");
});
