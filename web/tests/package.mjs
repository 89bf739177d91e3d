// Opens what lies in the Android package, with a bridge that answers as a phone would: node package.mjs, with SITE set
import assert from "node:assert/strict";
import { execFileSync } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { homedir, tmpdir } from "node:os";
import { join } from "node:path";
import { after, test } from "node:test";
import { Phone, repo, serve } from "./browser.mjs";

const folder = mkdtempSync(join(tmpdir(), "pellavo-package-")), apk = join(folder, "pellavo.apk");
const tools = join(process.env.XDG_CACHE_HOME ?? join(homedir(), ".cache"), "pellavo/android");
let site, phone;
after(async () => {
    await phone?.close();
    site?.close();
    rmSync(folder, { recursive: true, force: true });
});

test("the package is built and signed", () => {
    execFileSync(join(repo, "web/android/build.sh"), [process.env.SITE, apk, "1.2.3", tools], { stdio: "inherit" });
    execFileSync("unzip", ["-q", apk, "assets/page/*", "-d", folder]);
});

const calls = async name => JSON.parse(await phone.run("return JSON.stringify(window.calls)")).filter(call => call[0] == name);

test("its page opens and asks the phone for what only that can do", async () => {
    site = await serve(join(folder, "assets/page"));
    phone = await Phone.open(join(folder, "profile"), { before: `
        window.calls = [];
        window.phone = new Proxy({}, { get: (_, name) => (...what) => { calls.push([name, ...what]); return true; } });` });
    await phone.visit(site.address);
    await phone.enter();
    assert((await calls("keepOn")).length > 0);

    await phone.say(`open_node("TrainingRemaindNode")`);
    await phone.tap("On/Switch");
    await phone.tap("TrainingRemaindNode/Save");
    await phone.until(async () => (await calls("remind")).at(-1)?.[1], "the reminder to be set");
    assert.match((await calls("remind")).at(-1)[1], /^[1-7]( [1-7])*$/);
});

test("its back key leaves the app from the home", async () => {
    await phone.until(async () => {
        await phone.run("onBack()");
        return (await calls("leave")).length;
    }, "the app to be left");
});
