// A phone's browser for tests, by WebDriver. Its fingers are real touches; where they go is asked of the app.
import { spawn } from "node:child_process";
import { readFileSync, writeFileSync } from "node:fs";
import { createServer } from "node:net";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

export const repo = join(dirname(fileURLToPath(import.meta.url)), "../..");
export const pause = seconds => new Promise(done => setTimeout(done, seconds * 1000));
const freePort = () => new Promise(done => {
    const server = createServer().listen(0, "127.0.0.1", () => { const { port } = server.address(); server.close(() => done(port)); });
});

// Serves the page as ./run web does, to this machine only.
export async function serve(site) {
    const server = spawn(process.execPath, [join(repo, "web/serve.mjs"), site, "0", "--here"], { stdio: ["ignore", "pipe", "inherit"] });
    const address = await new Promise((done, failed) => {
        server.stdout.on("data", text => done(/http:\S+/.exec(text)[0]));
        server.on("exit", () => failed(new Error("the page is not served")));
    });
    return { address, close: () => server.kill() };
}

const helpers = `
function play_game(id, name, of) played = of end
local function spot(at) local p = place(at) return ("%.1f,%.1f"):format(p.x, p.y) end
function where(what) return visible(what) and spot(what) or "" end
-- What a finger does next: places to tap, or a way to draw, with "~" before it; "" when there is nothing yet.
function next_touch(errs)
    if visible("GameSettleNode") then return "over" end
    if not playing() or not playing().isOpen then return "" end
    local one = answers(errs and (played.wrong or played.never) or played.right)[1]
    if not one then return "" end
    if type(one) == "function" then one() return "" end
    if not is_way(one) then return spot(one) .. (" " .. spot(one)):rep(taps_of(played, one) - 1) end
    local way = {}
    for i, at in ipairs(one) do way[i] = spot(at) end
    return "~" .. table.concat(way, " ")
end`;

export class Phone {
    // profile: a folder that keeps what the browser stores; before: a script that runs before the page's own
    static async open(profile, { before, width = 393, height = 786 } = {}) {
        const phone = new Phone();
        const port = await freePort();
        phone.driver = spawn("chromedriver", ["--port=" + port], { stdio: "ignore" });
        phone.address = `http://127.0.0.1:${port}`;
        for (let i = 0; i < 100 && !await fetch(phone.address + "/status").catch(() => null); ++i)
            await pause(0.1);
        const { sessionId } = await phone.ask("POST", "/session", { capabilities: { alwaysMatch: {
            "goog:loggingPrefs": { browser: "ALL" },
            "goog:chromeOptions": {
                mobileEmulation: { deviceMetrics: { width, height, pixelRatio: 2, touch: true, mobile: true } },
                args: ["--headless=new", "--no-sandbox", "--use-angle=swiftshader", "--enable-unsafe-swiftshader", "--ignore-gpu-blocklist",
                    "--no-proxy-server", "--user-data-dir=" + profile, "--use-fake-device-for-media-stream", "--use-fake-ui-for-media-stream"],
            } } } });
        phone.address += "/session/" + sessionId;
        phone.size = { width, height };
        if (before)
            await phone.command("Page.addScriptToEvaluateOnNewDocument", { source: before });
        return phone;
    }

    async ask(method, path, body) {
        const answer = await (await fetch(this.address + path, { method, body: body && JSON.stringify(body) })).json();
        if (answer.value?.error)
            throw new Error(answer.value.message.split("\n")[0]);
        return answer.value;
    }
    command(cmd, params) { return this.ask("POST", "/goog/cdp/execute", { cmd, params }); }
    run(script, ...args) { return this.ask("POST", "/execute/sync", { script, args }); }
    async close() {
        await this.ask("DELETE", "").catch(() => {});
        this.driver.kill();
    }

    async visit(address) {
        await this.ask("POST", "/url", { url: address });
        await this.until(() => this.run("return window.Module && Module.isOpen"), "the app to open", 120);
        await this.say(readFileSync(join(repo, "tools/drive/play.lua"), "utf8"));
        await this.say(helpers);
    }

    async say(text) { // to the app, in the words of docs/drive.md
        const said = await this.run("const at = allocateUTF8(arguments[0]), said = UTF8ToString(_Say(at)); _free(at); return said", text);
        if (said[0] == "!")
            throw new Error(said.slice(1));
        return said;
    }

    async until(isSo, what, longest = 60) {
        for (const end = Date.now() + longest * 1000; Date.now() < end; await pause(0.1)) {
            const result = await isSo();
            if (result)
                return result;
        }
        await this.picture("failed.png");
        throw new Error(`waited ${longest} s for ${what}; failed.png shows what was there`);
    }

    // ---- Fingers ----

    toPage(place) { // from the app's canvas, whose middle is 0,0
        const [x, y] = place.split(",").map(Number), unit = this.size.width / 1080;
        return { x: this.size.width / 2 + x * unit, y: this.size.height / 2 - y * unit };
    }
    touch(type, point) { return this.command("Input.dispatchTouchEvent", { type, touchPoints: point ? [point] : [] }); }
    async tapAt(place) {
        await this.touch("touchStart", this.toPage(place));
        await pause(0.05);
        await this.touch("touchEnd");
    }
    async draw(places) {
        let last = this.toPage(places[0]);
        await this.touch("touchStart", last);
        for (const place of places.slice(1)) {
            const to = this.toPage(place);
            for (let i = 1; i <= 8; ++i) {
                await this.touch("touchMove", { x: last.x + (to.x - last.x) * i / 8, y: last.y + (to.y - last.y) * i / 8 });
                await pause(0.016);
            }
            last = to;
        }
        await this.touch("touchEnd");
    }

    where(what) { return this.say(`said = where(${JSON.stringify(what)})`); }
    see(what, longest) { return this.until(() => this.where(what), what, longest); }
    async tap(what) { // once it stands still
        let last;
        const at = await this.until(async () => {
            const now = await this.where(what), isStill = now && now == last;
            last = now;
            return isStill && now;
        }, what);
        await this.tapAt(at);
    }

    // Again, if it was too early: a child does the same.
    async tapUntil(what, isDone) {
        await this.see(what);
        await this.until(async () => {
            const at = await this.where(what);
            if (at)
                await this.tapAt(at);
            await pause(0.8);
            return isDone(at);
        }, "a tap on " + what);
    }
    tapAway(what) { return this.tapUntil(what, at => !at); }
    tapTo(what, next) { return this.tapUntil(what, () => this.where(next)); }

    // From the first start to the home, as a new child with its parent
    async enter() {
        await this.tap("Consent/Sure");
        await this.tap("Agreement/Box");
        await this.tap("Guest");
        await this.see("Start/Friend");
        await this.tapAt("0,0"); // leads on at once
        await this.tap("Start/Ready");
        await this.until(async () => { // A second tap may have answered the next question already, where taps are heard late.
            for (const question of ["Sex/Answers/Two", "School/Answers/Two", "Reading/Answers/Two", "Training/Yes"]) {
                const at = await this.where(question);
                if (at) {
                    await this.tapAt(at);
                    await pause(0.8);
                }
            }
            return this.where("TrainPanl");
        }, "the home", 120);
    }

    // Plays the running game by its rules until its result is there.
    async play(id, longest = 180) {
        await this.say(readFileSync(join(repo, `games/game${id}/tests/play.lua`), "utf8"));
        await this.until(async () => {
            const next = await this.say("said = next_touch()");
            if (next == "over")
                return true;
            if (next[0] == "~")
                await this.draw(next.slice(1).split(" "));
            else
                for (const at of next ? next.split(" ") : [])
                    await this.tapAt(at);
        }, `the end of game ${id}`, longest);
    }

    async picture(file) { writeFileSync(file, Buffer.from(await this.ask("GET", "/screenshot"), "base64")); }
    async errors() {
        return (await this.ask("POST", "/se/log", { type: "browser" })).filter(line => line.level == "SEVERE").map(line => line.message);
    }
}
