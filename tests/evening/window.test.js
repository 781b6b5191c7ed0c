// The evening in a window.
const test = require("node:test");
const play = require("./play");
const { Server, Window } = require("./players");

for (const entry of ["hollowmere-web", "hollowmere-device"])
  test(entry, async () => {
    const server = await Server.start();
    try {
      await play(entry, () => new Window(entry, server), server);
    } finally {
      await server.end();
    }
  });
