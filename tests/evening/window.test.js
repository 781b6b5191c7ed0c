// The evening in a window.
const test = require("node:test");
const play = require("./play");
const { Server, Window } = require("./players");

test("a new player reaches level 5", { concurrency: true }, (t) =>
  Promise.all(["hollowmere-web", "hollowmere-device"].map((entry) => t.test(entry, async () => {
    const server = await Server.start();
    try {
      await play(entry, () => new Window(entry, server), server);
    } finally {
      await server.end();
    }
  }))));
