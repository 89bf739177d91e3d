// Plays the page in a phone's browser, as a family meets it: node page.mjs SITE
import assert from "node:assert/strict";
import { mkdtempSync, rmSync } from "node:fs";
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

const megabytes = async before => (await phone.run(`return performance.getEntriesByType("resource")
    .filter(one => one.responseEnd <= performance.getEntriesByName(arguments[0])[0].startTime)
    .reduce((sum, one) => sum + one.transferSize, 0)`, before)) / 1e6;

test("a first visit fetches little before it shows something", async () => {
    phone = await Phone.open(profile);
    await phone.visit(site.address);
    assert.equal(await phone.run("return crossOriginIsolated"), false, "a WebView shares no memory");
    await phone.until(() => phone.run("return performance.getEntriesByName('home').length"), "the home's files");
    // At 20 Mbit/s: the first picture after 3 s, the home after 12 s
    const first = await megabytes("open"), home = await megabytes("home");
    console.log(`until the first picture ${first.toFixed(1)} MB, until the home ${home.toFixed(1)} MB`);
    assert(first < 7.5 && home < 30);
});

test("a new child is asked, and comes home", () => phone.enter());

test("the day's film plays", async () => {
    for (const words of ["Words/Hello", "Words/Begin"]) {
        await phone.see(words);
        await phone.tapAt("0,0");
    }
    await phone.tap("Today/Panel/Start");
    await phone.see("Road/Hand");
    await phone.tapAt("0,-700");
    await phone.tap("Road/Video");
    await phone.see("VideoPlayUPNode");
    const film = what => phone.say(`said = find("VideoPlayUPNode").videoPlayer:${what}()`);
    await phone.until(async () => Number(await film("Position")) > 2, "the film to play");
    const [from, begin] = [Number(await film("Frame")), Date.now()];
    await pause(3);
    console.log(`the film showed ${((Number(await film("Frame")) - from) / (Date.now() - begin) * 1000).toFixed(1)} of its 15 pictures a second`);
    await phone.run("onBack()");
    await phone.see("Road/Game1");
});

test("a game of the plan is won by taps", async () => {
    await phone.tap("Road/Game1");
    await phone.tap("GameReadyNode/Play");
    const id = await phone.until(() => phone.say("said = '' for i = 1, 40 do if visible('SingleGame' .. i) then said = i end end"), "a game");
    await phone.play(id);
    await phone.see("LibertyPnl");
    assert.equal(await phone.say("said = playing().stars"), "3");
    const memory = await phone.run("return { page: performance.memory.usedJSHeapSize, program: Module.HEAPU8.length }");
    console.log(`in game ${id}: ${(memory.program / 1e6).toFixed()} MB of the program, ${(memory.page / 1e6).toFixed()} MB of the page`);
    assert(memory.program + memory.page < 300e6);
});

test("the rest room plays music", async () => {
    await phone.say(`open_node("RestRootNode")`);
    await phone.until(() => phone.say("said = '' for _, sound in ipairs(sounds()) do if sound.clip:find('.mp3', 1, true) then said = sound.clip end end"), "music");
});

// GAMES="1 9 14" plays these, too.
for (const id of (process.env.GAMES ?? "").split(" ").filter(Boolean))
    test(`game ${id} is won by taps`, async () => {
        await phone.say(`start_game(${id}, 1, 1)`);
        await phone.see("SingleGame" + id);
        await phone.play(id);
        assert.equal(await phone.say("said = playing().stars"), "3");
    });

test("all is there when the browser opens again", async () => {
    await pause(1.5); // It is kept each second.
    await phone.close();
    phone = await Phone.open(profile);
    await phone.visit(site.address);
    await phone.see("TrainPanl");
});

test("nothing went wrong unseen", async () => assert.deepEqual(await phone.errors(), []));
