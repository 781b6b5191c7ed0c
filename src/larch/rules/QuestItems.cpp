#include "larch/rules/QuestItems.h"

#include "base/text/Strings.h"
#include "larch/data/ContentUrl.h"

namespace larch {

namespace {
struct Statics {
  Ref<QuestItems> instance;
};
}  // namespace

const Ref<QuestItems>& QuestItems::Instance() { return Context::Of<Statics>().instance; }
void QuestItems::Construct() { Context::Of<Statics>().instance = RefTo(this); }

std::string QuestItems::GetQuestItemUrl(const std::string& id) { return ContentUrl("qi_" + id); }
std::string QuestItems::GetQuestItemAtlasUrl(const std::string& id) {
  return ContentUrl("!o/" + id.substr(0, 4) + "/qi");
}
std::string QuestItems::GetQuestItemAtlasId(const std::string& id) {
  return base::Strings::Format("{0:0000}", id.size() > 4 ? LeadingInt(id.substr(4, 1)) : 0);
}

}  // namespace larch
