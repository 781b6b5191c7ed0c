#include "content/sound/Mp3.h"

#include <lame/lame.h>

#include <memory>

namespace content {

Bytes Mp3Of(const Wave& wave) {
  const std::unique_ptr<lame_global_flags, int (*)(lame_t)> lame(lame_init(), lame_close);
  lame_set_in_samplerate(lame.get(), Wave::kRate);
  lame_set_num_channels(lame.get(), 2);
  lame_set_mode(lame.get(), JOINT_STEREO);
  lame_set_VBR(lame.get(), vbr_default);
  lame_set_VBR_q(lame.get(), 6);
  lame_set_quality(lame.get(), 3);
  lame_set_bWriteVbrTag(lame.get(), 1);
  if (lame_init_params(lame.get()) < 0) throw std::runtime_error("cannot write an MP3");

  Bytes bytes(wave.Length() * 5 / 4 + 7200, 0);
  int written = lame_encode_buffer_ieee_float(lame.get(), wave.left.data(), wave.right.data(),
                                              int(wave.Length()), bytes.data(), int(bytes.size()));
  if (written >= 0) {
    const int rest = lame_encode_flush(lame.get(), bytes.data() + written, int(bytes.size()) - written);
    written = rest < 0 ? rest : written + rest;
  }
  if (written < 0) throw std::runtime_error("cannot write an MP3");
  bytes.resize(size_t(written));
  // The first frame says how long the sound is; it was left free for that.
  Bytes tag(2880, 0);
  const size_t size = lame_get_lametag_frame(lame.get(), tag.data(), tag.size());
  if (size <= tag.size() && size <= bytes.size()) std::copy_n(tag.begin(), size, bytes.begin());
  return bytes;
}

}  // namespace content
