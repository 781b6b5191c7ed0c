// Plain files below one folder, whole or in ranges.
#pragma once

#include "server/HttpServer.h"

namespace server {

class FileServer {
 public:
  explicit FileServer(std::string folder) : fFolder(std::move(folder)) {}
  Reply Answer(const Request& request, const std::string& path) const;

 private:
  std::string fFolder;
};

// What becomes of files on request.
class FileTroubles {
 public:
  // {path, status, delay, rate, cut, hang, noRanges, noTotal}: for the files that the pattern `path` fits,
  // until another order for the same pattern.
  void Set(const Var& order);
  void Clear() { fOrders.clear(); }

  Reply Answer(const FileServer& files, Request request, const std::string& path) const;

 private:
  std::map<std::string, Var> fOrders;
};

}  // namespace server
