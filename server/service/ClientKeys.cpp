#include "server/service/ClientKeys.h"

#include <fstream>
#include <iterator>

#include "platform/data/Xml.h"

namespace server {

constexpr Literal kKey = "secret_";  // and the network in three digits

std::optional<ClientKeys::Client> ClientKeys::Find(std::string_view secret) const {
  if (secret.empty()) return std::nullopt;
  for (const char* edition : {"hm", "mv"}) {
    std::ifstream file(fContent + "/" + edition + "/config.xml", std::ios::binary);
    const auto config = platform::Xml::Parse(std::string{std::istreambuf_iterator<char>(file), {}});
    if (!config) continue;
    for (const platform::Xml& group : config->all("beacon"))
      for (const platform::Xml& key : group.children)
        if (key.name.starts_with(kKey) && key.text == secret)
          return Client{WholeNumber(key.name.substr(kKey.size())),
                        WholeNumber(group.textOf("application_id"))};
  }
  return std::nullopt;
}

}  // namespace server
