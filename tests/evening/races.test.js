// From the first coins for a race track to the results among the neighbours, in both forms.
const assert = require("node:assert/strict");
const test = require("node:test");
const { Server, Window } = require("./players");
const { forms } = require("./play");
const Races = require("./races");

const track = `
builds a home        | habitats:0003:27,24      | -200 coins
has a place for pets | 5s universe-object-0003  | +120 experience
buys an egg          | pets:0005                | -90 coins
lets the pet move in | 1m universe-object-0018 bottom-slot-00180 confirmation-yes universe-object-0003 |
builds a race track  | specials:0038:36,32      | -1500 coins
has a race track     | 1m universe-object-0038  | +54 experience
`;
const firstRace = `
runs for nothing     | universe-object-0038 bottom-slot-00380 run |
`;
const secondRace = `
is rewarded          | race-reward-collect      | +1000 coins
pays for the next    | race-map-button-1 choose-pet-to-race-button | -2000 coins
buys ten rockets     | booster-tile-1 buy-boosters-10 | -6 gems
runs with one        | booster-tile-1 select-boosters-done run |
`;

const inBothForms = (name, play, entries = ["hollowmere-web", "hollowmere-device"]) =>
  test(name, { concurrency: true }, (t) => Promise.all(entries.map((entry) => t.test(entry, async () => {
    const server = await Server.start();
    const races = new Races(null, server, forms[entry.split("-")[1]]);
    const follow = async (road) => { for (const line of road.split("\n").filter(Boolean)) await races.step(line); };
    try {
      await races.prepare();
      races.open = () => new Window(entry, server);
      await races.restart();
      await play(races, follow, entry);
    } finally {
      await races.player?.end();
      await server.end();
    }
  }))));

inBothForms("a new player wins races, and all agree on the score", async (races, follow) => {
  await follow(track + firstRace);
  assert.ok((await races.texts()).includes("1"), "The first race is won");
  assert.ok(races.frame < 0.5, `A frame takes ${races.frame} ms`);
  await follow(secondRace);
  if (await races.sees("race-reward-collect")) await races.tap("race-reward-collect");
  await races.say("wait 9000");  // the score counts up

  const [{ value }] = (await races.server.order({ do: "journal" })).filter(({ call }) => /SubmitScore/.test(call));
  assert.deepEqual(await races.stored(3, 122), { 1: 9, 1001: value });
  const texts = await races.texts();
  assert.ok(texts.includes(value.toLocaleString("en-US")), "The score is shown");
  assert.ok(texts.includes(String(value)) && texts.includes("Jasper"), "The player stands among the neighbours");
  await races.tap("race-map-lb");
  await races.tap("-popup-close-button-");
  assert.ok(await races.sees("resource-coins"), "The world is back");
}, ["hollowmere-web", "hollowmere-device", "motorvale-web", "motorvale-device"]);

inBothForms("who pays for a race while the store is silent gets it later", async (races, follow) => {
  await follow(track);
  await races.store(95, 10);  // has run before
  await races.restart();
  await follow("goes to the track | universe-object-0038 bottom-slot-00380 race-map-button-1 |");
  await races.server.order({ do: "fail", method: "ExecCG", how: "lose" });
  await races.tap("choose-pet-to-race-button");
  await races.tap("-popup-close-button-");
  assert.ok(await races.sees("universe-object-0038"), "The world is back");
  await races.say("wait 33000");  // what had no answer goes again
  await follow("takes nothing along | select-boosters-done | -2000 coins");
});
