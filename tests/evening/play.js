// The first evening of a new player, by taps alone. After each step the screen, the server and the sum of the
// last column agree; another start of the game shows the same.
const assert = require("assert/strict");

// A word is the id of what is tapped, a cell of the ground, or time that passes.
const road = `
clears a tree stump  | universe-object-x0007 bottom-slot-00510 15s universe-object-x0007       | -50 coins +7 experience
has reached a goal   | quest-complete-button                                                   | +200 coins +30 experience
builds a home        | bottom-build-button market-tile-building-0003 27,24 5s universe-object-0003 | -200 coins +120 experience
builds a bakery      | bottom-build-button market-tile-building-0022 29,31 5s universe-object-0022 | -150 coins +100 experience +1 gems
is on level 2        | level-up-ok-button                                                      |
buys an egg          | bottom-pets-button market-tile-unit-0005                                | -90 coins
lets the pet move in | 1m universe-object-0018 bottom-slot-00180 confirmation-yes universe-object-0003 |
feeds it twice       | universe-object-0003 bottom-slot-00030 feed-screen-feed-button feed-screen-feed-button screen-feed-popup-close-button- | -60 food
bakes cookies        | universe-object-0022 bottom-slot-00220 bake-food-screen-food-tile-0 30s universe-object-0022 | -7 coins +20 food +5 experience
builds a warm home   | bottom-build-button market-tile-building-0001 34,24 5s universe-object-0001 | -300 coins +150 experience
`;

const stored = { experience: 11, coins: 12, gems: 13, food: 14 };  // the server's numbers for them
const labels = { coins: "resource-coins", gems: "resource-gems", food: "resource-food" };
const seconds = { s: 1, m: 60, h: 3600 };

class Evening {
  has = { experience: 1, coins: 5000, gems: 15, food: 200 };

  constructor(player, server) { Object.assign(this, { player, server }); }

  async say(command) {
    const answer = await this.player.pilot(command);
    assert.ok(answer.ok, `${command}: ${answer.error}`);
    return answer;
  }
  async begin() {
    assert.ok((await this.say("until resource-coins 20000")).found, "The game doesn't begin");
    await this.compare("begins");
  }
  async step(line) {
    const [name, words, changes] = line.split("|");
    for (const word of words.trim().split(/\s+/)) {
      const [, amount, unit] = /^(\d+)([smh])$/.exec(word) || [];
      unit ? await this.pass(amount * seconds[unit]) : await this.tap(word);
    }
    for (const [, amount, what] of changes.matchAll(/([+-]\d+) (\w+)/g)) this.has[what] += Number(amount);
    await this.compare(name.trim());
  }
  async tap(where) {
    const cell = /^(\d+),(\d+)$/.exec(where);
    const { hit } = await this.say("tap " + (cell ? await this.placeOf(cell) : where));
    if (/^[a-z]/.test(where) && !where.startsWith("universe")) assert.equal(hit?.id, where, "This lies over it");
    await this.say("wait 1500");
  }
  // As seen from the nursery, which ends at the lower corner of the cell 25, 33.
  async placeOf([, column, row]) {
    const { x, y, w, h } = (await this.say("tree universe-object-0018")).tree;
    return `${x + w / 2 + 32 * (column - row + 8)} ${y + Math.max(h, 32) + 16 * (+column + +row - 59)}`;
  }
  // The game hears every 15 seconds how late it is.
  async pass(seconds) {
    if (seconds > 15) await this.server.order({ do: "clock", add: (seconds - 15) * 1000 });
    await this.say(`wait ${Math.min(seconds, 15) * 1000}`);
  }
  async compare(name) {
    this.id ||= (await this.server.order({ do: "journal" })).find((entry) => entry.player).player;
    for (const [what, id] of Object.entries(stored)) {
      const held = await this.server.order({ do: "object", player: this.id, kind: 1, id });
      assert.equal(held, this.has[what], `${name}: ${what} on the server`);
      if (!labels[what]) continue;
      const { text } = (await this.say("tree " + labels[what])).tree;
      assert.equal(text, this.has[what].toLocaleString("en-US"), `${name}: ${what} on the screen`);
    }
  }
}

module.exports = async function play(open, server) {
  let player = await open();
  try {
    const evening = new Evening(player, server);
    await evening.begin();
    for (const line of road.trim().split("\n")) await evening.step(line);
    await player.end();
    evening.player = player = await open();
    await evening.begin();
  } finally {
    await player.end();
  }
};
