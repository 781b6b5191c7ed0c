// Makes missing files on a thread of its own, one after another.
#pragma once

#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "util/util.h"

namespace server {

using namespace util;

class Workbench {
 public:
  // Puts a file where it belongs, by its path on the content server; false when there is none of this name.
  using Maker = std::function<bool(const std::string& path)>;

  explicit Workbench(Maker maker) : fMaker(std::move(maker)), fThread([this] { Work(); }) {}
  Workbench(const Workbench&) = delete;
  ~Workbench();

  std::shared_future<bool> Order(const std::string& path);

 private:
  struct Job {
    std::string path;
    std::promise<bool> isMade;
  };
  void Work();

  Maker fMaker;
  std::mutex fMutex;
  std::condition_variable fNews;
  std::deque<Job> fJobs;
  bool fIsClosing = false;
  std::thread fThread;
};

}  // namespace server
