// Where a program finds what was installed with it and what its server has, and keeps what it stores.
#pragma once

#include <string>

void OpenPackage(const std::string& storage = "");  // "" keeps nothing
// "http://127.0.0.1:8080"; before the first entry. Scenes see the pictures of this edition.
void UseServer(const std::string& address, const std::string& edition = "hm");
const std::string& UsedServer();              // "" for none
void UseLanguage(const std::string& locale);  // "ru_RU", as the page or the device says it
const std::string& UsedLanguage();            // "" for none
