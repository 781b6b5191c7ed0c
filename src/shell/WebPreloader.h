// The game in the page of a social network. Its start picture speaks the page's language.
#pragma once

#include "shell/BasePreloader.h"

namespace shell {

class WebPreloader : public BasePreloader {
 public:
  using BasePreloader::BasePreloader;

 protected:
  std::string Language() const override;
  Ref<StartScreen> MakeScreen() override;
  void StartUp() override;
  bool IsInDevelopment() const override;
};

}  // namespace shell
