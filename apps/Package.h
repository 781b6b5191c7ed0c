// Where a program finds what was installed with it and what its server has, and keeps what it stores.
#pragma once

#include <string>

void OpenPackage(const std::string& storage = "");  // "" keeps nothing
void UseServer(const std::string& address);         // "http://127.0.0.1:8080"; before the first entry
const std::string& UsedServer();                    // "" for none
