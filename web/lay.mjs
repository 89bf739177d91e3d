// Lays the page together: node lay.mjs PROGRAM BUNDLES SERVED SITE
// What never changes under its address bears a sign of its content, so that a browser asks for it once.
import { createHash } from "node:crypto";
import { copyFileSync, cpSync, mkdirSync, readFileSync, readdirSync, rmSync, statSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { constants, brotliCompressSync, gzipSync } from "node:zlib";

const [program, bundles, served, site] = process.argv.slice(2);
const here = dirname(fileURLToPath(import.meta.url));
const signOf = bytes => createHash("sha256").update(bytes).digest("hex").slice(0, 12);

// What pays off is there in smaller, too; browsers take brotli only by HTTPS and from this machine.
function pack(file, bytes) {
    const pays = bytes => gzipSync(bytes, { level: 1 }).length < bytes.length * 0.9;
    if (bytes.length < 1000 || !pays(bytes.subarray(0, 65536)))
        return;
    writeFileSync(file + ".gz", gzipSync(bytes, { level: 9 }));
    writeFileSync(file + ".br", brotliCompressSync(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }));
}

// Files in the order of their folders, each as a path below it.
function* filesOf(folder, below = "") {
    for (const entry of readdirSync(join(folder, below), { withFileTypes: true }).sort((a, b) => a.name < b.name ? -1 : 1)) {
        const path = below ? below + "/" + entry.name : entry.name;
        if (statSync(join(folder, path)).isDirectory())
            yield* filesOf(folder, path);
        else
            yield path;
    }
}

// When a file is wanted: before the first picture, on the way to the home, or when it is opened.
const order = readFileSync(join(here, "order.txt"), "utf8").split("\n").filter(line => line && line[0] != "#").map(line => line.split(" "));
for (const line of order)
    line[1] = new RegExp("^" + line[1].replaceAll("*", "[^/]*"));
const whenOf = path => (order.find(([, start]) => start.test(path)) ?? ["later"])[0];

const old = new Map(); // Signs of what has not changed since the last time
try {
    for (const line of readFileSync(join(site, "known.txt"), "utf8").trim().split("\n")) {
        const [sign, stamp, path] = /^(\S+) (\S+) (.*)$/.exec(line).slice(1);
        old.set(path, { sign, stamp });
    }
} catch { } // the first time

const lines = [], known = [], wanted = new Set();
for (const [folder, name] of [[bundles, "bundles"], [served, "served"]])
    for (const below of filesOf(folder)) {
        const path = name + "/" + below, from = join(folder, below), to = join(site, "files", path);
        const { size, mtimeMs } = statSync(from), stamp = size + "-" + Math.round(mtimeMs);
        let sign = old.get(path)?.stamp == stamp ? old.get(path).sign : null;
        if (!sign) {
            const bytes = readFileSync(from);
            sign = signOf(bytes);
            for (const end of ["", ".gz", ".br"])
                rmSync(to + end, { force: true });
            mkdirSync(dirname(to), { recursive: true });
            copyFileSync(from, to);
            pack(to, bytes);
        }
        wanted.add(path);
        known.push(`${sign} ${stamp} ${path}`);
        lines.push(`${size} ${sign} ${whenOf(path)} ${path}`);
    }
for (const path of old.keys())
    if (!wanted.has(path))
        for (const end of ["", ".gz", ".br"])
            rmSync(join(site, "files", path + end), { force: true });

cpSync(join(here, "page"), site, { recursive: true });
let page = readFileSync(join(here, "page/index.html"), "utf8"), metas = "";
for (const [name, file] of [["program", "pellavo-page.js"], ["pellavo-page-wasm", "pellavo-page.wasm"]]) {
    const bytes = readFileSync(join(program, file));
    writeFileSync(join(site, file), bytes);
    pack(join(site, file), bytes);
    metas += `<meta name="${name}" content="${file}?${signOf(bytes)}">\n`;
}
page = page.replace("<title>", metas + "<title>").replace(`"page.js"`, `"page.js?` + signOf(readFileSync(join(here, "page/page.js"))) + `"`);
writeFileSync(join(site, "index.html"), page);
writeFileSync(join(site, "files.txt"), lines.join("\n") + "\n");
pack(join(site, "files.txt"), Buffer.from(lines.join("\n") + "\n"));
writeFileSync(join(site, "known.txt"), known.join("\n") + "\n");
