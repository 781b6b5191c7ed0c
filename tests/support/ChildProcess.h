// A program that runs beside the test. It hears lines and answers with lines, and may be killed at any time.
#pragma once

#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>
#include <string>
#include <vector>

class ChildProcess {
 public:
  // What it complains of is added to the file `errors`.
  ChildProcess(std::vector<std::string> words, const std::string& errors) {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw std::runtime_error("no pipe");
    fEnd = ends[0];
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO})
      posix_spawn_file_actions_adddup2(&actions, ends[1], stream);
    posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, errors.c_str(), O_WRONLY | O_CREAT | O_APPEND,
                                     0600);
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    const int failure = posix_spawn(&fProcess, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);
    if (failure) throw std::runtime_error("could not start " + words[0]);
  }
  ChildProcess(const ChildProcess&) = delete;
  ~ChildProcess() {  // as kill -9 does
    kill(fProcess, SIGKILL);
    waitpid(fProcess, nullptr, 0);
    close(fEnd);
  }

  std::string Read() {  // the next line; what there is of it, when the program has ended
    std::string line;
    for (char sign; recv(fEnd, &sign, 1, 0) == 1 && sign != '\n';) line += sign;
    return line;
  }
  std::string Ask(const std::string& line) {
    const std::string sent = line + "\n";
    send(fEnd, sent.data(), sent.size(), MSG_NOSIGNAL);
    return Read();
  }

 private:
  pid_t fProcess = 0;
  int fEnd = -1;
};
