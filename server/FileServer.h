// Plain files below one folder, whole or in ranges. What is missing may be made when it is first asked for.
#pragma once

#include "server/HttpServer.h"
#include "server/Workbench.h"

namespace server {

class FileServer {
 public:
  explicit FileServer(std::string folder, const Workbench::Maker& maker = nullptr)
      : fFolder(std::move(folder)), fWorkbench(maker ? std::make_shared<Workbench>(maker) : nullptr) {}
  Reply Answer(const Request& request, const std::string& path) const;

 private:
  Reply AnswerWhenMade(const Request& request, const std::string& path) const;
  std::string fFolder;
  std::shared_ptr<Workbench> fWorkbench;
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
