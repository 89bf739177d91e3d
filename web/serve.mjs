// Serves the page: node serve.mjs SITE [PORT] [--here]. With --here only to this machine.
import { execFileSync } from "node:child_process";
import { createReadStream, statSync } from "node:fs";
import { createServer } from "node:http";
import { networkInterfaces } from "node:os";
import { join, normalize } from "node:path";

const isHere = process.argv.includes("--here");
const [site, port = "8123"] = process.argv.slice(2).filter(word => word != "--here");
const kinds = { html: "text/html; charset=utf-8", js: "text/javascript", wasm: "application/wasm", txt: "text/plain; charset=utf-8",
    png: "image/png", webp: "image/webp", webmanifest: "application/manifest+json" };
const sizeOf = file => { try { const state = statSync(file); return state.isFile() ? state.size : -1; } catch { return -1; } };

const server = createServer((request, response) => {
    const address = new URL(request.url, "http://x");
    let path;
    try {
        path = normalize(decodeURIComponent(address.pathname));
    } catch {
        return response.writeHead(400).end();
    }
    const file = join(site, path.endsWith("/") ? path + "index.html" : path); // normalize() leaves no way out of the folder.
    const ways = (request.headers["accept-encoding"] ?? "").split(/[ ,]+/);
    const [way, end] = [["br", ".br"], ["gzip", ".gz"]].find(([way, end]) => ways.includes(way) && sizeOf(file + end) >= 0) ?? ["", ""];
    const size = sizeOf(file + end);
    if (size < 0 || !["GET", "HEAD"].includes(request.method))
        return response.writeHead(size < 0 ? 404 : 405).end();
    response.writeHead(200, {
        "Content-Length": size,
        "Content-Type": kinds[file.split(".").pop()] ?? "application/octet-stream",
        "Cache-Control": /^\?[0-9a-f]{12}$/.test(address.search) ? "public, max-age=31536000, immutable" : "no-cache",
        "Vary": "Accept-Encoding",
        ...(way && { "Content-Encoding": way }),
    });
    request.method == "HEAD" ? response.end() : createReadStream(file + end).on("error", () => response.destroy()).pipe(response);
});

function tell() {
    const at = server.address().port;
    console.log(`On this machine: http://127.0.0.1:${at}/`);
    const own = Object.values(networkInterfaces()).flat().find(one => one.family == "IPv4" && !one.internal);
    if (isHere || !own)
        return;
    const address = `http://${own.address}:${at}/`;
    console.log(`In the same Wi-Fi: ${address}`);
    try {
        console.log(execFileSync("qrencode", ["-t", "ANSIUTF8", "-m", "2", address], { encoding: "utf8" }));
    } catch { } // The address does as well.
}
server.once("error", failure => { // Another port would be another address, where the children's stars are not.
    console.error(failure.code == "EADDRINUSE" ? `Port ${port} is taken, perhaps by this page itself in another window. End that
program, or name another port (./run web 8124): there the app begins anew, since stars belong to an address.` : failure.message);
    process.exitCode = 1;
});
server.listen(Number(port), isHere ? "127.0.0.1" : undefined, tell);
