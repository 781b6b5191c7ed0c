// The local server as a process of its own, which may be killed and started again.
#pragma once

#include <arpa/inet.h>
#include <curl/curl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <memory>

#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "tests/support/ChildProcess.h"
#include "tests/support/Morning.h"

class ServerProcess {
 public:
  // The state outlives the process in this folder; `content` below it is what the content tool would write.
  explicit ServerProcess(std::string folder) : fFolder(std::move(folder)) {
    HoldPort();
    Start();
    Do(kMorning);
  }
  ~ServerProcess() { close(fHolder); }

  void Start() {  // again at the same address
    fProcess = std::make_unique<ChildProcess>(
        std::vector<std::string>{SERVER_PROGRAM, "--control", "--port", std::to_string(fPort), "--state",
                                 fFolder + "/state", "--content", fFolder + "/content"},
        fFolder + "/server.log");
    const std::string told = fProcess->Read();
    if (!told.starts_with("listening on http://127.0.0.1:"))
      throw std::runtime_error("the server did not start");
  }
  void Kill() { fProcess = nullptr; }
  bool IsRunning() const { return fProcess != nullptr; }
  std::string Log() const {  // all that it complained of
    return std::string(platform::Folder(fFolder).read("server.log").value_or(util::Bytes()).Text());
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
    if (result != CURLE_OK)
      throw std::runtime_error(std::string("the server does not answer: ") + curl_easy_strerror(result) +
                               "\n" + Log());
    return platform::ParseJson(answer).value();
  }

 private:
  // A socket that never listens keeps the port from everybody else while the server is dead.
  void HoldPort() {
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t length = sizeof address;
    const int yes = 1;
    setsockopt(fHolder, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    bind(fHolder, reinterpret_cast<sockaddr*>(&address), length);
    getsockname(fHolder, reinterpret_cast<sockaddr*>(&address), &length);
    fPort = ntohs(address.sin_port);
  }

  std::string fFolder;
  const int fHolder = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  std::unique_ptr<ChildProcess> fProcess;
  int fPort = 0;
};
