// Two words: `write` makes what the builds embed and, for a density named, all files of the content server;
// `sheets` draws pictures to look at, all or those named.
#include <iostream>

#include "content/tool/Workshop.h"

int main(int count, char** words) {
  using namespace content;
  std::vector<std::string> arguments(words + 1, words + count);
  if (arguments.size() < 2 || (arguments[0] != "write" && arguments[0] != "sheets")) {
    std::cerr << "usage: content write DIR [w] [m] [h] [xh] | content sheets DIR [NAME …]\n";
    return 2;
  }
  try {
    Workshop workshop(Workshop::Here());
    const std::vector<std::string> names(arguments.begin() + 2, arguments.end());
    if (arguments[0] == "write")
      workshop.Write(arguments[1], names);
    else
      workshop.Sheets(arguments[1], names);
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
