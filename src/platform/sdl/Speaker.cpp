#include "platform/sdl/Speaker.h"

#include <SDL.h>

namespace platform {

Speaker::Speaker() {
  SDL_AudioSpec wanted = {};
  wanted.freq = Decoder::kRate;
  wanted.format = AUDIO_S16SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.userdata = fMixer.get();
  wanted.callback = [](void* mixer, Uint8* bytes, int size) {
    static_cast<Mixer*>(mixer)->mix(reinterpret_cast<StereoSample*>(bytes), size / int(sizeof(StereoSample)));
  };
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) fDevice = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (fDevice)
    SDL_PauseAudioDevice(fDevice, 0);
  else
    Log::Info(std::string("No sound: ") + SDL_GetError());
}

Speaker::~Speaker() {
  if (fDevice) SDL_CloseAudioDevice(fDevice);  // waits for the last callback
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

}  // namespace platform
