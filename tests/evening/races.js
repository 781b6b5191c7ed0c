// Somebody who knows the races, by taps alone: on the line, at the right moment.
const assert = require("assert/strict");
const { Evening, learnt, stored } = require("./play");

const parts = (part) => [part, ...part.children.flatMap(parts)];
const kApps = [5, 6, 7, 8];  // both editions, in a page and on a device
const kMark = "race-unit-boost-line", kLine = "race-booster-line-";

module.exports = class Races extends Evening {
  has = { experience: 900, coins: 20000, gems: 200, food: 200 };
  id = 5000;
  frame = Infinity;  // the quickest, in milliseconds

  // Among neighbours, with some money.
  async prepare() {
    await this.server.order({ do: "calm" });  // with pictures: a race waits for its own
    for (const app of kApps) await this.server.order({ do: "neighbours", network: 1, app });
    await this.server.order({ do: "ids", user: this.id });
    for (const app of kApps)
      await this.server.order({ ...learnt, player: this.id, app });
    for (const [what, id] of Object.entries(stored)) await this.store(id, this.has[what]);
  }
  async restart() {
    await this.player?.end();
    this.player = this.open();
    await this.begin();
  }
  // On a device only players who are known to a network have neighbours.
  async begin() {
    await this.say("until start-connect 3000");
    if (await this.sees("start-connect")) await this.say("tap start-connect");
    await super.begin();
    if (!this.form.isPage && !this.hasGift) {  // the pet for those who log in
      for (const id of ["promo-button", "-popup-close-button-"]) await this.tap(id);
      this.hasGift = true;
    }
  }
  async store(id, value) {
    for (const app of kApps) await this.server.order({ do: "object", player: this.id, kind: 1, id, types: 4, value, app });
  }
  stored(kind, id) { return this.server.order({ do: "object", player: this.id, kind, id }); }

  async tap(id) { return id == "run" ? this.run() : super.tap(id); }
  // Nothing stands around a race.
  async compare(name) { if (await this.sees("resource-coins")) await super.compare(name); }

  // Until the reward or the results are there.
  async run() {
    await this.until(true, () => this.sees(kMark));
    const lines = parts((await this.say("tree")).tree).map(({ id }) => id).filter((id) => id.startsWith(kLine));
    assert.equal(lines.length, 8, "A track has eight lines");
    await this.say("wait 5100");  // 3, 2, 1, go
    const [width, height] = this.form.stage;
    for (const line of lines) {
      // The first race waits for the press.
      for (let ahead = Infinity, former, rests = 0; ahead > 0 && rests < 3; rests = ahead === former ? rests + 1 : 0) {
        former = ahead;
        await this.say(`wait ${ahead > width / 2 ? 150 : 16}`);
        ahead = await this.left(line) - await this.left(kMark);
      }
      await this.say(`tap ${width / 2} ${height / 2}`);
      this.frame = Math.min(this.frame, (await this.say("stats")).milliseconds);
    }
    // Leaving at the finish doesn't undo the victory.
    const result = async () => JSON.stringify([await this.stored(1, 95), await this.stored(3, 122)]);
    const before = await result();
    for (let tenths = 0; await result() === before; ++tenths) {
      assert.ok(tenths < 150, "Nothing is stored");
      await this.say("wait 100");
    }
    assert.ok(!await this.sees("race-reward-collect"), "The result is stored before a window tells of it");
    await this.say("wait 15000");
  }
  async left(id) { return (await this.say("tree " + id)).tree.x; }
  async texts() { return parts((await this.say("tree")).tree).map(({ text }) => text).filter(Boolean); }
};
