// The server of a new world, and who plays there: a program with a window of its own, or a page in a browser.
// Both take the pilot's commands.
const { spawn } = require("child_process");
const fs = require("fs");
const os = require("os");
const path = require("path");
const readline = require("readline");

const built = path.join(__dirname, "../../build", process.env.PRESET == "asan" ? "asan" : "dev");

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
    await server.order({ do: "file", path: "!*", status: 404 });  // a world without pictures can be played, too
    return server;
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
      "--server", server.address, "--store", store, "--size", entry.endsWith("device") ? "960x640" : "760x600");
  }
  async pilot(command) {
    this.program.process.stdin.write(command + "\n");
    return JSON.parse(await this.program.read());
  }
  end() { return this.program.end(); }
}

module.exports = { Server, Window };
