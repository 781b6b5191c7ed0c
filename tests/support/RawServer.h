// An HTTP server for tests that says exactly the bytes it is told to, so that it can also misbehave.
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "util/util.h"

class RawServer {
 public:
  // Gets a whole request, gives the whole answer. "" closes the connection without a word.
  using Answer = std::function<std::string(const std::string& request)>;

  explicit RawServer(Answer answer) : fAnswer(std::move(answer)) {
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t length = sizeof address;
    bind(fListener, reinterpret_cast<sockaddr*>(&address), length);
    listen(fListener, 16);
    getsockname(fListener, reinterpret_cast<sockaddr*>(&address), &length);
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    fAcceptor = std::thread([this] { Accept(); });
  }
  ~RawServer() {
    shutdown(fListener, SHUT_RDWR);
    fAcceptor.join();
    for (const int connection : fConnections) shutdown(connection, SHUT_RDWR);
    for (std::thread& thread : fThreads) thread.join();
    for (const int connection : fConnections) close(connection);
    close(fListener);
  }

  static std::string Ok(const std::string& body, const std::string& headers = "") {
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers + "\r\n" +
           body;
  }

  std::string url;

 private:
  void Accept() {
    for (int connection; (connection = accept(fListener, nullptr, nullptr)) >= 0;) {
      fConnections.push_back(connection);
      fThreads.emplace_back([this, connection] { Serve(connection); });
    }
  }
  void Serve(int connection) {
    std::string request;
    char buffer[65536];
    for (ssize_t count; (count = recv(connection, buffer, sizeof buffer, 0)) > 0;) {
      request.append(buffer, size_t(count));
      const size_t end = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
      if (end == request.npos) continue;
      const size_t body = length < end ? size_t(util::LeadingInt(request.substr(length + 16))) : 0;
      if (request.size() < end + 4 + body) continue;
      std::string answer;
      {
        const std::lock_guard<std::mutex> lock(fMutex);
        answer = fAnswer(request);
      }
      if (answer.empty()) break;
      send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
      if (answer.find("Content-Length") == answer.npos) break;
      request.clear();
    }
    shutdown(connection, SHUT_RDWR);
  }

  Answer fAnswer;
  std::mutex fMutex;
  int fListener = socket(AF_INET, SOCK_STREAM, 0);
  std::vector<int> fConnections;
  std::thread fAcceptor;
  std::vector<std::thread> fThreads;
};
