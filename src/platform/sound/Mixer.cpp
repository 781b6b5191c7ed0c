#include "platform/sound/Mixer.h"

namespace platform {

Ref<Mixer> Mixer::Current() {
  struct Statics {
    Ref<Mixer> mixer;
  };
  Ref<Mixer>& mixer = Context::Of<Statics>().mixer;
  if (!mixer) Runtime::Current().addSource(mixer = Make<Mixer>());
  return mixer;
}

void Mixer::add(const Ref<Voice>& voice) {
  const std::lock_guard lock(fLock);
  if (fVoices.size() < kMostVoices) fVoices.push_back(voice);  // one more would not be heard among them
}

void Mixer::poll(int) {
  if (fIsHeard || !fHasAsked) return;
  fIsHeard = true;
  Runtime::Current().post([self = RefTo(this)] { self->onHeard.dispatch(); });
}

void Mixer::mix(StereoSample* samples, int count) {
  fHasAsked = true;
  const std::lock_guard lock(fLock);
  fSum.assign(size_t(count), {});
  fSamples.resize(size_t(count));
  std::erase_if(fVoices, [&](const Ref<Voice>& voice) { return !MixVoice(*voice, count); });

  const auto cut = [](float value) { return int16_t(std::clamp(value, -32768.0f, 32767.0f)); };
  for (const Sum& sum : fSum) *samples++ = {cut(sum.left), cut(sum.right)};
}

// Gives whether the voice goes on.
bool Mixer::MixVoice(Voice& voice, int count) {
  const float volume = voice.isStopped ? 0 : voice.volume.load();
  if (voice.fHeard < 0) voice.fHeard = volume;
  const float step = (volume - voice.fHeard) / float(count);
  bool isRewound = false;
  for (int done = 0; done < count;) {
    const int read = voice.decoder->read(fSamples.data(), count - done);
    for (int i = 0; i < read; ++i, voice.fHeard += step) {
      fSum[size_t(done + i)].left += fSamples[size_t(i)].left * voice.fHeard;
      fSum[size_t(done + i)].right += fSamples[size_t(i)].right * voice.fHeard;
    }
    done += read;
    if (done == count) break;
    if (voice.loops-- <= 0 || (isRewound && read == 0)) return false;
    voice.decoder->seek(0);
    isRewound = true;
  }
  voice.fHeard = volume;
  return !voice.isStopped;
}

}  // namespace platform
