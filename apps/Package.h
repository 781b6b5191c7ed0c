// Where a program finds what was installed with it, and keeps what it stores.
#pragma once

#include <string>

void OpenPackage(const std::string& storage = "");  // "" keeps nothing
