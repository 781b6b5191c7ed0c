// content write DIR [w] [m] [h] [xh]   what the builds embed; with densities, all files of the content server
// too content sheets DIR                   pictures to look at
#include <iostream>

#include "content/tool/Workshop.h"

int main(int count, char** words) {
  using namespace content;
  std::vector<std::string> arguments(words + 1, words + count);
  if (arguments.size() < 2 || (arguments[0] != "write" && arguments[0] != "sheets")) {
    std::cerr << "usage: content write DIR [w] [m] [h] [xh] | content sheets DIR\n";
    return 2;
  }
  try {
    Workshop workshop(Workshop::Here());
    if (arguments[0] == "write")
      workshop.Write(arguments[1], {arguments.begin() + 2, arguments.end()});
    else
      workshop.Sheets(arguments[1]);
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
