#include "content/tool/Documents.h"

#include "content/tool/StartWorld.h"

namespace content {

namespace {

Bytes WorldObject(const Placed& thing) {
  constexpr int kComplete = 7;
  base::BitVector::Writer state;
  state.AddInt(1, 5);
  state.AddInt(kComplete, 4);

  const bool hatches = Amount(thing.building->ResourceUses, Use::SLOTS, Resource::HATCH_SLOT) > 0;
  base::BitVector::Writer out;
  out.AddInt(3, 4);
  out.AddByte(thing.column);
  out.AddByte(thing.row);
  out.AddInt(thing.building->Id, 12);
  out.AddByteArray(state.GetBytes());
  out.AddInt(hatches ? 1 : 0, 4);
  if (hatches) out.AddShort(0);
  out.AddBool(false);
  return out.GetBytes();
}

}  // namespace

Bytes NewPlayer(const Tables& tables, const Database& database, std::string_view edition,
                std::vector<std::string>& faults) {
  const Row& start = tables.Rows("new player").at(0);
  // A place whose timer does not run.
  const Bytes idle = {0x46, 0x80, 0, 0, 0, 0, 0, 0, 0, 0x40, 0, 0};
  auto hash = [](const std::map<int32_t, Bytes>& entries) {
    base::BitVector::Writer out;
    out.AddHash(entries);
    return out.GetBytes();
  };
  std::map<int32_t, Bytes> world;
  for (const Placed& thing : StartWorld(tables, database, faults)) world[thing.key] = WorldObject(thing);

  base::BitVector::Writer out;
  auto name = [&](std::string_view item, std::string_view tag) {
    out.AddString(std::string(edition) + "-" + std::string(item));
    out.AddString(tag);
  };
  out.AddInt(6);
  name("init-world-objects", "b"), out.AddByteArray(hash(world));
  name("init-hatch-slots", "b"), out.AddByteArray(hash({{0, idle}}));
  name("init-hatch-slots-count", "i"), out.AddInt(start.Number("hatching places"));
  name("initial-food", "i"), out.AddInt(start.Number("food"));
  name("initial-coins", "i"), out.AddInt(start.Number("coins"));
  name("initial-cash", "i"), out.AddInt(start.Number("gems"));
  return out.GetBytes();
}

Bytes Particles(const Row& row) {
  auto number = [&](const std::string& text) {
    if (!WholeReal(text)) row.Fail("'" + text + "' is no number");
    return text;
  };
  std::string document = "<particles most=\"" + std::to_string(row.Number("most")) + "\" blending=\"" +
                         EscapedXml(row.Text("blending")) + "\">\n";
  for (const char* property : {"life", "speed", "angle", "gravity", "size"}) {
    const std::vector<std::string> words = row.Words(property);  // "46 ~ 14 to 8"
    document += std::string("  <") + property + " value=\"" + number(words.at(0)) + "\"";
    for (size_t i = 1; i + 1 < words.size(); i += 2)
      document += (words[i] == "~" ? " variance=\"" : " end=\"") + number(words[i + 1]) + "\"";
    document += "/>\n";
  }
  const std::vector<std::string> colours = row.Words("colours");  // "FFE08A 0.9 to F2434F 0"
  if (colours.size() != 5) row.Fail("colours are such as \"FFFFFF 1 to FFC83C 0\"");
  return Bytes(document + "  <colour value=\"" + colours[0] + "\" alpha=\"" + number(colours[1]) +
               "\" end=\"" + colours[3] + "\" endAlpha=\"" + number(colours[4]) + "\"/>\n</particles>\n");
}

Bytes Configuration(const Tables& tables, Secrets& secrets) {
  std::string document = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<config>\n";
  for (const std::string target : {"live", "dev"}) {
    std::string group;
    for (const Row& row : tables.Rows("configuration")) {
      if (row.Text("group") != group) {
        if (!group.empty()) document += "  </" + group + ">\n";
        group = row.Text("group");
        document += "  <" + group + " target=\"" + target + "\">\n";
      }
      const std::string& key = row.Text("key");
      const std::string& own = row.Text(target);
      const bool isOwn = !own.empty() || target == "live";
      const std::string value =
          secrets.Fill(group + "." + key + "." + (isOwn ? target : "live"), isOwn ? own : row.Text("live"));
      document += "    <" + key + ">" + EscapedXml(value) + "</" + key + ">\n";
    }
    document += "  </" + group + ">\n";
  }
  return Bytes(document + "</config>\n");
}

}  // namespace content
