// The orders for tests and scripts that concern the service: people, requests, purchases, scores.
#pragma once

#include "server/service/Service.h"

namespace server {

class ServiceWords {
 public:
  ServiceWords(Service& service, Database& db, ObjectTable& objects)
      : fService(service), fDatabase(db), fObjects(objects) {}

  // What the word answers; nothing when it is none of these.
  std::optional<Var> Do(const std::string& word, const Var& order);

 private:
  struct Word;
  static const Word kWords[];

  Var User(const Var& order);
  Var Order(const Var& order);
  Var Offer(const Var& order);
  Var Products(const Var& order);
  Var NextIds(const Var& order);
  int AppOf(const Var& order) const;

  Service& fService;
  Database& fDatabase;
  ObjectTable& fObjects;
};

}  // namespace server
