#include "platform/data/Background.h"

namespace platform {

constexpr int kMsATurn = 5;  // without threads: less than half a frame

static int ThreadCount() {
#ifdef __EMSCRIPTEN__
  return 0;
#else
  return std::clamp(int(std::thread::hardware_concurrency()) - 1, 1, 3);
#endif
}

Background& Background::Current() {
  struct Statics {
    Ref<Background> background = Make<Background>();
    Statics() { Runtime::Current().addSource(background); }
  };
  return *Context::Of<Statics>().background;
}

Background::Background() {
  for (int i = 0; i < ThreadCount(); ++i) fThreads.emplace_back([this] { Work(); });
}

Background::~Background() {
  {
    const std::lock_guard lock(fMutex);
    fIsEnding = true;
  }
  fChanged.notify_all();
  for (std::thread& thread : fThreads) thread.join();
}

void Background::Add(std::function<void()> work, std::function<void()> done) {
  const std::lock_guard lock(fMutex);
  fJobs.push_back(Make<Job>(Job{std::move(work), std::move(done)}));
  fChanged.notify_all();
}

// What is logged there goes nowhere: the log belongs to the player's thread.
static void Quietly(const std::function<void()>& work) {
  Context context;
  const Context::Use use(context);
  Machine::Current().debugLine = [](const std::string&) {};
  try {
    work();
  } catch (const std::exception&) {  // without a result the other half fails and says so
  }
}

void Background::Work() {
  std::unique_lock lock(fMutex);
  while (!fIsEnding) {
    const auto next =
        std::find_if(fJobs.begin(), fJobs.end(), [](const Ref<Job>& job) { return !job->isTaken; });
    if (next == fJobs.end()) {
      fChanged.wait(lock);
      continue;
    }
    const Ref<Job> job = *next;
    job->isTaken = true;
    lock.unlock();
    Quietly(job->work);
    job->work = nullptr;  // what it brought along ends here, what it gave at the player's
    lock.lock();
    job->isDone = true;
    fChanged.notify_all();
  }
}

void Background::WorkFor(int ms) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(ms);
  for (const Ref<Job>& job : fJobs) {
    Quietly(job->work);
    job->isDone = true;
    if (std::chrono::steady_clock::now() >= end) return;
  }
}

void Background::poll(int waitMs) {
  if (fJobs.empty()) return;
  if (fThreads.empty()) WorkFor(kMsATurn);
  std::unique_lock lock(fMutex);
  fChanged.wait_for(lock, std::chrono::milliseconds(waitMs), [this] { return fJobs.front()->isDone; });
  while (!fJobs.empty() && fJobs.front()->isDone) {
    Runtime::Current().post(std::move(fJobs.front()->done));
    fJobs.pop_front();
  }
}

}  // namespace platform
