// The player has two games, one on this device and one on the server, and says which one stays.
#pragma once

#include "ui/Words.h"

namespace larch {

using namespace util;

class ResolveDataMismatchScreen : public ui::Screen {
 public:
  ResolveDataMismatchScreen(int serverLevel, int deviceLevel)
      : fServerLevel(serverLevel), fDeviceLevel(deviceLevel) {}

  std::function<void(bool keepServer)> OnResult;  // it stays open: the player may think again

 protected:
  void Initialize() override;

 private:
  void AddTile(double x, const std::string& which, int level, const std::string& keep, bool keepServer);

  const int fServerLevel, fDeviceLevel;
};

}  // namespace larch
