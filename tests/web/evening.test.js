// The first evening in a browser.
const test = require("node:test");
const { Page } = require("../../tools/browser");
const play = require("../evening/play");
const { sizes, Server, Tab } = require("../evening/players");

test("a new player comes through the tutorial, and to level 5", { concurrency: true }, (t) =>
  Promise.all(["hollowmere-web", "motorvale-device"].map((entry) => t.test(entry, async () => {
    const server = await Server.start("--page", "build/web/page");
    const page = await Page.open(server.address + "/play/", { size: sizes[entry] });
    try {
      await play(entry, () => Tab.open(page, entry), server);
    } finally {
      await page.close();
      await server.end();
    }
  }))));
