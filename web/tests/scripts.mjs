// Plays the app's own scripts in the page's program under node, JOBS at a time: node scripts.mjs [PART OF A NAME]
// There is nothing to draw on: pictures are black. What needs copies of the app, or its tools, is left out.
import { execFileSync, spawn } from "node:child_process";
import { mkdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { repo } from "./browser.mjs";

const found = ["-regex", "./\\(build\\|tools\\)", "-prune", "-o", "-path", "*/tests/*.lua", "-printf", "%P\\n"];
const scripts = execFileSync("find", [".", ...found], { cwd: repo, encoding: "utf8" }).trim().split("\n").sort()
    .filter(name => name.includes(process.argv[2] ?? "") && !readFileSync(join(repo, name), "utf8").includes("all_at_once"));
const program = join(repo, "build/web/bin/pellavo-play.js"), folder = join(repo, "build/web/played");
mkdirSync(folder, { recursive: true });

let failed = 0, passed = 0;
const play = script => new Promise(done => {
    const begin = Date.now();
    const run = spawn(process.execPath, ["--no-experimental-fetch", "--stack-size=4000", program, "/repo/" + script],
        { cwd: folder, timeout: 600000, env: { ...process.env, TZ: "Asia/Shanghai", REPO: repo, BUILD: join(repo, "build/release/bin") } });
    let said = "";
    for (const stream of [run.stdout, run.stderr])
        stream.on("data", text => said += text);
    run.on("exit", code => {
        code === 0 ? ++passed : ++failed;
        if (code !== 0)
            console.log(`${script} failed after ${((Date.now() - begin) / 1000).toFixed()} s:\n${said.slice(0, 2000)}`);
        done();
    });
});
await Promise.all(Array.from({ length: Number(process.env.JOBS ?? 4) }, async () => {
    while (scripts.length)
        await play(scripts.shift());
}));
console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;
