// The first evening of a new player, by taps alone. After each step the screen, the server and the sum of the
// last column agree; another start of the game shows the same.
const assert = require("assert/strict");

// A word is the id of what is tapped, a purchase, or time that passes. What is bought in a market has its number
// there, and a building the cell on which it is put down where there is a mouse.
const road = `
clears a tree stump  | universe-object-x0007 bottom-slot-00510 15s universe-object-x0007 | -50 coins +7 experience
has reached a goal   | quest-complete-button                                        | +200 coins +30 experience
builds a home        | habitats:0003:27,24 5s universe-object-0003                  | -200 coins +120 experience
builds a bakery      | bakeries:0022:29,31 5s universe-object-0022                  | -150 coins +100 experience +1 gems
is on level 2        | level-up-ok-button                                           |
buys an egg          | pets:0005                                                    | -90 coins
lets the pet move in | 1m universe-object-0018 bottom-slot-00180 confirmation-yes universe-object-0003 |
feeds it twice       | universe-object-0003 bottom-slot-00030 feed-screen-feed-button feed-screen-feed-button screen-feed-popup-close-button- | -60 food
bakes cookies        | universe-object-0022 bottom-slot-00220 bake-food-screen-food-tile-0 30s universe-object-0022 | -7 coins +20 food +5 experience
builds a warm home   | habitats:0001:34,24 5s universe-object-0001                  | -300 coins +150 experience
`;

const forms = {
  web: {
    stage: [760, 600],
    buy: (goods, number, cell) => goods == "pets"
      ? ["bottom-pets-button", "market-tile-unit-" + number]
      : ["bottom-build-button", "market-tile-building-" + number, cell],
  },
  device: {
    stage: [475, 317],
    buy: (goods, number) => ["bare-ground", "mobile-footer-market-button", "mobile-market-tile-" + goods,
      `market-tile-${goods == "pets" ? "unit" : "building"}-${number}`, "mobile-info-screen-buy-button",
      ...(goods == "pets" ? [] : ["placing-place-button"])],
  },
};

const stored = { experience: 11, coins: 12, gems: 13, food: 14 };  // the server's numbers for them
const labels = { coins: "resource-coins", gems: "resource-gems", food: "resource-food" };
const seconds = { s: 1, m: 60, h: 3600 };

class Evening {
  has = { experience: 1, coins: 5000, gems: 15, food: 200 };

  constructor(player, server, form) { Object.assign(this, { player, server, form }); }

  async say(command) {
    const answer = await this.player.pilot(command);
    assert.ok(answer.ok, `${command}: ${answer.error}`);
    return answer;
  }
  async begin() {
    const mayConnect = (await this.say("until start-play 3000")).found;  // a new device asks how
    if (mayConnect) await this.tap("start-play");
    assert.ok((await this.say("until resource-coins 20000")).found, "The game doesn't begin");
    await this.compare("begins");
  }
  async step(line) {
    const [name, words, changes] = line.split("|");
    for (const word of words.trim().split(/\s+/)) {
      const [, amount, unit] = /^(\d+)([smh])$/.exec(word) || [];
      if (unit) await this.pass(amount * seconds[unit]);
      else for (const id of word.includes(":") ? this.form.buy(...word.split(":")) : [word]) await this.tap(id);
    }
    for (const [, amount, what] of changes.matchAll(/([+-]\d+) (\w+)/g)) this.has[what] += Number(amount);
    await this.compare(name.trim());
  }
  async tap(id) {
    if (id == "bare-ground") return this.tapGround();
    const isCell = /^\d/.test(id), isInWorld = isCell || id.startsWith("universe");
    const at = isInWorld ? await this.lookAt(isCell ? () => this.cell(...id.split(",")) : () => this.middle(id)) : [id];
    const { hit } = await this.say("tap " + at.join(" "));
    if (!isInWorld) assert.equal(hit?.id, id, "This lies over it");
    await this.say("wait 1500");
  }
  // Whoever has no more to do with a building presses beside it.
  async tapGround() {
    for (let x = 100; x < 400; x += 20)
      if ((await this.say(`move ${x} 110`)).hit.class == "larch::WorldView") return this.say(`tap ${x} 110`);
    assert.fail("There is no bare ground");
  }

  // What stands at the edge is brought to the middle.
  async lookAt(find) {
    const [width, height] = this.form.stage, [x, y] = await find();
    if (Math.abs(x - width / 2) < width / 4 && Math.abs(y - height / 2) < height / 5) return [x, y];
    await this.say(`drag ${width / 2} ${height / 2} ${width - x} ${height - y} 300`);
    await this.say("wait 1000");
    return find();
  }
  async middle(id) {
    const { x, y, w, h } = (await this.say("tree " + id)).tree;
    return [x + w / 2, y + h / 2];
  }
  // As seen from the nursery, which ends at the lower corner of the cell 25, 33, and a bush at that of 22, 22.
  async cell(column, row) {
    const corner = async (id) => {
      const { x, y, w, h } = (await this.say("tree universe-object-" + id)).tree;
      return [x + w / 2, y + h];
    };
    const [[x, y], [farX, farY]] = [await corner("0018"), await corner("x0003")];
    return [x + (column - row + 8) / 8 * (farX - x), y + (column - -row - 59) / 14 * (y - farY)];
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

module.exports = async function play(entry, open, server) {
  let player = await open();
  try {
    const evening = new Evening(player, server, forms[entry.split("-")[1]]);
    await evening.begin();
    for (const line of road.trim().split("\n")) await evening.step(line);
    await player.end();
    evening.player = player = await open();
    await evening.begin();
  } finally {
    await player.end();
  }
};
