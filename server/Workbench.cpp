#include "server/Workbench.h"

namespace server {

Workbench::~Workbench() {
  {
    const std::lock_guard lock(fMutex);
    fIsClosing = true;
  }
  fNews.notify_one();
  fThread.join();
}

std::shared_future<bool> Workbench::Order(const std::string& path) {
  const std::lock_guard lock(fMutex);
  fJobs.push_back({path, {}});
  fNews.notify_one();
  return fJobs.back().isMade.get_future();
}

void Workbench::Work() {
  Context context;
  const Context::Use use(context);
  while (true) {
    std::unique_lock lock(fMutex);
    fNews.wait(lock, [this] { return fIsClosing || !fJobs.empty(); });
    if (fIsClosing) return;
    Job job = std::move(fJobs.front());
    fJobs.pop_front();
    lock.unlock();
    bool isMade = false;
    Guard(Log::LEVEL_ERROR, "Failed to make " + job.path + ", e=", [&] { isMade = fMaker(job.path); });
    job.isMade.set_value(isMade);
  }
}

}  // namespace server
