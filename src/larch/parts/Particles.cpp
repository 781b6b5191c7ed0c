#include "larch/parts/Particles.h"

#include "core/SystemCore.h"
#include "larch/records/GameSettings.h"
#include "platform/Runtime.h"
#include "platform/data/Files.h"
#include "platform/data/Picture.h"
#include "platform/display/Texture.h"

namespace larch {

using platform::Files, platform::Texture, platform::Xml;

namespace {
struct ParticleTextures : std::map<std::string, Weak<Texture>> {};
}  // namespace

Ref<ParticleSystem> MakeParticles(Literal name, double scale) {
  const std::string file = Settings().Code + "/particles-" + name;
  const Files& files = Files::Current();
  Weak<Texture>& known = Context::Of<ParticleTextures>()[file];
  Ref<Texture> texture = known.lock();
  if (!texture)
    known = texture = Make<Texture>(*platform::DecodePicture(files.embedded(file + ".png").value()));
  const Ref<ParticleSystem> particles =
      Make<ParticleSystem>(Xml::Parse(files.embedded(file + ".xml").value().Text()).value(), texture);
  particles->setScaleX(scale * core::SystemCore::AssetsScaleRatio());
  particles->setScaleY(scale * core::SystemCore::AssetsScaleRatio());
  platform::Runtime::Current().frames().add(particles);
  return particles;
}

}  // namespace larch
