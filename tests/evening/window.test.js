// The evening in a window.
const test = require("node:test");
const play = require("./play");
const { sizes, Server, Window } = require("./players");

const inAllForms = (name, options) => test(name, { concurrency: true }, (t) =>
  Promise.all(Object.keys(sizes).map((entry) => t.test(entry, async () => {
    const server = await Server.start();
    try {
      await play(entry, () => new Window(entry, server), server, options?.(server));
    } finally {
      await server.end();
    }
  }))));

inAllForms("a new player comes through the tutorial, and to level 5");

inAllForms("nothing is lost and nothing comes twice while the servers fail at every press", (server) => {
  const failures = [{ do: "offline", on: true },
    ...["lose", "withhold", "cut"].map((how) => ({ do: "fail", how, times: 1000 }))];
  let presses = 0;
  return {
    steps: 18,  // no window is left open
    press: async (tap, player) => {
      await server.order(failures[presses++ % failures.length]);
      await tap();
      await player.pilot(`wait ${presses * 1700 % 25000}`);
      await server.calm();
      await player.pilot("wait 33000");  // what had no answer goes again
    },
  };
});
