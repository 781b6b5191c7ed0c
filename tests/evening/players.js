// The server of a new world, and who plays there: a program with a window of its own, or a page in a browser.
// Both take the pilot's commands.
const { spawn } = require("child_process");
const fs = require("fs");
const os = require("os");
const path = require("path");
const readline = require("readline");

process.env.GALLIUM_NOOP ??= "true";  // nobody looks, and what a frame takes is our own time

const built = path.join(__dirname, "../../build", process.env.PRESET == "asan" ? "asan" : "dev");

const sizes = {};
for (const edition of ["hollowmere", "motorvale"])
  Object.assign(sizes, { [edition + "-web"]: [760, 600], [edition + "-device"]: [960, 640] });
const kStep = 500;  // ms that a page is driven before it may hear answers

class Program {
  constructor(name, ...options) {
    this.process = spawn(path.join(built, name), options);
    this.hasEnded = new Promise((done) => this.process.on("exit", done));
    this.lines = readline.createInterface({ input: this.process.stdout })[Symbol.asyncIterator]();
    this.said = "";
    this.process.stderr.on("data", (text) => { this.said = (this.said + text).slice(-3000); });
  }
  async read() {
    const { value, done } = await this.lines.next();
    if (done) throw new Error(`${this.process.spawnfile} has ended:\n${this.said}`);
    return value;
  }
  async end() {
    this.process.stdin.end();  // a program that waits for a command may not hear the signal
    this.process.kill();
    await this.hasEnded;
  }
}

class Server {
  static async start(...options) {
    const server = new Server();
    server.folder = fs.mkdtempSync(path.join(os.tmpdir(), "evening-"));
    server.program = new Program("server/server", "--control", "--port", "0",
      "--state", server.folder + "/state", "--content", built + "/package/embedded", ...options);
    server.address = (await server.program.read()).replace("listening on ", "");
    await server.order({ do: "clock", set: Date.UTC(2026, 0, 1, 9) });  // no day ends meanwhile
    await server.calm();
    return server;
  }
  async calm() {  // nothing fails any more
    await this.order({ do: "calm" });
    await this.order({ do: "file", path: "!*", status: 404 });  // a world without pictures can be played, too
  }
  async order(order) {
    const answer = await fetch(this.address + "/control",
      { method: "POST", headers: { "X-Control": "1" }, body: JSON.stringify(order) });
    return answer.json();
  }
  async end() {
    await this.program.end();
    fs.rmSync(this.folder, { recursive: true });
  }
}

class Window {
  constructor(entry, server) {
    const store = server.folder + "/device";
    fs.mkdirSync(store + "/cdn", { recursive: true });
    fs.writeFileSync(store + "/cdn/__GFX_VERSION__.txt", "3");  // a device has fetched all pictures
    this.program = new Program("apps/pilot", entry,
      "--server", server.address, "--store", store, "--size", sizes[entry].join("x"));
  }
  async pilot(command) {
    this.program.process.stdin.write(command + "\n");
    return JSON.parse(await this.program.read());
  }
  end() { return this.program.end(); }
}

// The same in a browser. Its clock stands still between the commands, while its requests are answered.
class Tab {
  constructor(page) { this.page = page; }
  static async open(page, entry) {
    await page.visit(`entry=${entry}&pilot&still`);
    await page.view.evaluate(() => {  // nobody looks, and hours would be drawn
      const gl = Module.canvas.getContext("webgl");
      gl.drawArraysInstanced = gl.drawElementsInstanced = () => {};
    });
    return new Tab(page);
  }
  async pilot(command) {
    const [, ms] = /^wait (\d+)$/.exec(command) || [];
    for (let rest = ms; rest > kStep; rest -= kStep) await this.settled(`wait ${kStep}`);
    return this.settled(ms ? `wait ${ms % kStep || kStep}` : command);
  }
  async settled(command) {
    const answer = await this.page.pilot(command);
    while ((await this.page.pilot("stats")).requests) await this.page.pilot("wait 1");
    return answer;
  }
  end() { return this.page.view.goto("about:blank"); }
}

module.exports = { sizes, Server, Window, Tab };
