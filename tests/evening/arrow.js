// Somebody who knows nothing, and presses where the tutorial's arrow points until there is none any more.
const assert = require("assert/strict");

const kShows = "tutorial-shows-", kPatience = 20;

const parts = (part) => [part, ...part.children.flatMap(parts)];

// `before` gets each target, and says whether it has kept the player from pressing it, or "leave".
module.exports = async function follow(player, isInPage, { taps = Infinity, before = () => {} } = {}) {
  const all = async () => parts((await player.pilot("tree")).tree);
  const find = async (id) => (await player.pilot("tree " + id)).tree;
  for (let lost = 0, rounds = 0; taps > 0 && lost < kPatience; ++lost) {
    assert.ok(++rounds < 500, "The arrow leads round and round");
    if (await find("start-play")) await player.pilot("tap start-play");  // a new device asks how
    const arrow = (await all()).find(({ id }) => id.startsWith(kShows));
    const id = arrow?.id.slice(kShows.length);
    const isThere = arrow && await find(id);
    await player.pilot("wait 900");  // the arrow flies, the camera glides
    const target = isThere && await find(id);
    if (!target) continue;
    if (isInPage) assert.ok((await all()).some((part) => part.class === "larch::TutorialCallout"), `Nothing is said about ${id}`);
    const place = `${target.x + target.w / 2} ${target.y + target.h / 2}`;
    await player.pilot("move " + place);
    const kept = await before(id);
    if (kept === "leave") return;
    if (kept) continue;
    await player.pilot("tap " + place);
    await player.pilot("wait 600");
    --taps, lost = -1;
  }
};
