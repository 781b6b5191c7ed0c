// Somebody who knows the races, by taps alone: on the line, at the right moment.
const assert = require("assert/strict");
const { Evening } = require("./play");

const parts = (part) => [part, ...part.children.flatMap(parts)];
const kMark = "race-unit-boost-line", kLine = "race-booster-line-";

module.exports = class Races extends Evening {
  async tap(id) { return id == "run" ? this.run() : super.tap(id); }

  // Until something stands over the track.
  async run() {
    await this.until(true, () => this.sees(kMark));
    const lines = parts((await this.say("tree")).tree).filter(({ id }) => id.startsWith(kLine)).map(({ id }) => id);
    assert.equal(lines.length, 8, "A track has eight lines");
    for (const line of lines) {
      for (let ahead; (ahead = await this.way(line)) > 0;) await this.say(`wait ${ahead > 400 ? 200 : 16}`);
      await this.say("tap 380 300");
    }
    await this.say("wait 15000");
  }
  async way(line) { return (await this.left(line)) - (await this.left(kMark)); }
  async left(id) { return (await this.say("tree " + id)).tree.x; }
};
