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

test("a phone's market can be reached when the browser's own bars come", async () => {
  const server = await Server.start("--page", "build/web/page");
  const page = await Page.open(server.address + "/play/", { size: [844, 390] });
  const sees = (id) => page.view.waitForFunction((it) => JSON.parse(Module.canvas.pilot("tree " + it)).ok, id);
  try {
    await page.visit("entry=hollowmere-device&pilot");
    await sees("start-play");
    await page.pilot("tap start-play");
    await sees("tutorial-shows-mobile-footer-market-button");
    await page.view.setViewportSize({ width: 844, height: 310 });
    await page.view.waitForTimeout(1500);  // the arrow flies
    const { x, y, w, h } = (await page.pilot("tree mobile-footer-market-button")).tree;
    const scale = 310 / 320;  // a phone's stage is 320 units high, and in the middle
    await page.view.mouse.click(422 + (x + w / 2 - 422 * 320 / 390) * scale, (y + h / 2) * scale, { delay: 100 });
    await sees("mobile-market-tile-habitats");
  } finally {
    await page.close();
    await server.end();
  }
});
