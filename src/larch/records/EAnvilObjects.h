// The numbers under which the store keeps each piece of the player's game. Values, lists and hashes count
// apart.
#pragma once

namespace larch {

struct EAnvilObjects {  // single values
  static constexpr int XP = 11, COINS = 12, CASH = 13, FOOD = 14, GROW_FOOD_SLOTS = 15, HATCH_SLOTS = 16,
                       BREED_SLOTS = 17, CRYSTAL = 18, MUSIC = 51, SOUND = 52,  // switches: true is off
      TUTORIAL = 61, TUTORIAL_2 = 62, BUILDING_REVISION = 65, BUILDING_PET_MARKET = 71,
                       LAST_ARTIFACT_COLLECT_DATE = 75, OFFER_COLLECT_TIMER = 91,
                       RACE_HAS_PLAYED_TUTORIAL = 95, CASH_OFFER_MANAGER = 154,
                       RECOMMENDED_COLLECTION_OPT_IN_DATA = 161, IS_INITIALIZED = 250;
  static constexpr int SERVER_OFFERID = 11, SERVER_OFFER = 241;  // the server's own
};

struct EAnvilList {  // of whole numbers
  static constexpr int DELIVERED_TASKS = 11, AREA_LOCK = 12, COLLECTIONS = 31;
  static constexpr int DELIVERED_ORDERS = 13;  // of 64 bits: what real money has bought
};

// RACE_LEVEL_CUMULATIVE_SCORE counts the boosters, too. Under RACE_BOOSTERS lies the price of a race that was
// paid for and hasn't begun: see RaceStorage.
struct EAnvilHash {
  static constexpr int WORLD_OBJECT = 11, GROW_FOOD_SLOTS = 12, HATCH_SLOTS = 13, BREED_SLOTS = 14,
                       PLAYER_UNIT = 15, REMOVABLE_OBJECTS = 16, TASK_TRACKING = 17, QUEST_ITEMS = 18,
                       VISITED_FRIENDS = 19, UNIVERSE_OBJECT_DATA = 20, SKILLS = 21, BUILDING_LOCK = 22,
                       LAB = 23, LEGENDARY_ARTIFACTS_INVENTORY = 24, RACE_LEVEL_CUMULATIVE_SCORE = 122,
                       RACE_BOOSTERS = 123;
};

}  // namespace larch
