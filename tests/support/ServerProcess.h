// The local server as a process of its own, which may be killed and started again.
#pragma once

#include <curl/curl.h>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "platform/data/Json.h"

class ServerProcess {
 public:
  // The state outlives the process in this folder; `content` below it is what the content tool would write.
  explicit ServerProcess(std::string folder) : fFolder(std::move(folder)) { Start(); }
  ServerProcess(const ServerProcess&) = delete;
  ~ServerProcess() { Kill(); }

  void Start() {  // again at the same address
    int out[2];
    if (pipe2(out, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, out[1], STDOUT_FILENO);
    std::string words[] = {SERVER_PROGRAM, "--control",        "--port",    std::to_string(fPort),
                           "--state",      fFolder + "/state", "--content", fFolder + "/content"};
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    const int failure = posix_spawn(&fProcess, SERVER_PROGRAM, &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(out[1]);
    char line[100] = "";
    const ssize_t length = failure ? 0 : read(out[0], line, sizeof line - 1);
    close(out[0]);
    const std::string_view told(line, size_t(std::max<ssize_t>(length, 0)));
    if (!told.starts_with("listening on http://127.0.0.1:"))
      throw std::runtime_error("the server did not start");
    fPort = util::LeadingInt(told.substr(told.rfind(':') + 1));
  }
  void Kill() {  // as kill -9 does
    if (fProcess <= 0) return;
    kill(fProcess, SIGKILL);
    waitpid(std::exchange(fProcess, 0), nullptr, 0);
  }

  std::string Url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(fPort) + path;
  }

  // {'do': 'fail', 'how': 'refuse'}, say; waits for the answer while the client stands still.
  util::Var Do(std::string order) const {
    std::replace(order.begin(), order.end(), '\'', '"');
    std::string answer;
    CURL* curl = curl_easy_init();
    curl_slist* headers = curl_slist_append(nullptr, "X-Control: 1");
    curl_easy_setopt(curl, CURLOPT_URL, Url("/control").c_str());
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, order.c_str());
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &answer);
    curl_easy_setopt(
        curl, CURLOPT_WRITEFUNCTION, +[](char* data, size_t size, size_t count, void* to) {
          static_cast<std::string*>(to)->append(data, size * count);
          return size * count;
        });
    const CURLcode result = curl_easy_perform(curl);
    curl_slist_free_all(headers);
    curl_easy_cleanup(curl);
    if (result != CURLE_OK) throw std::runtime_error("the server does not answer");
    return platform::ParseJson(answer).value();
  }

 private:
  std::string fFolder;
  pid_t fProcess = 0;
  int fPort = 0;
};
