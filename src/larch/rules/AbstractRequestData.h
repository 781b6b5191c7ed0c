// What a request among players carries: who sends it, and what it is about. In the receiver's messages it
// speaks for itself, and does what it asks for when the receiver agrees. The request's group says which kind
// it is; see Social::GetRequestData(). The service client has a class of the same name, which the game
// doesn't use.
#pragma once

#include "base/record/Record.h"
#include "beacon/social/SocialRequests.h"

namespace larch {

using namespace util;

class AbstractRequestData : public base::BinaryObject {
 public:
  using Request = beacon::Request;
  void Construct() override;  // the player is the sender

  std::string FromName;   // the first name
  int64_t FromSnuid = 0;  // in the network; 0 for nobody

  virtual void Use(const Request& request) = 0;
  virtual void Accept(const Ref<Request>& request) {  // does so, and the service hands it over no more
    Use(*request);
    request->Use();
  }
  virtual std::string GetRequestText(const Request& request) const = 0;
  virtual std::string AcceptButtonCaption(const Request& request) const = 0;
  virtual std::string GetIconUrl(const Request&) const { return ""; }
  virtual std::string GetIconId(const Request&) const { return ""; }  // the frame, in an atlas
};

// A kind lists its own fields, which follow the sender.
template <class Self>
class RequestData : public AbstractRequestData {
 public:
  Bytes GetBytes() const override {
    base::FieldWriter<base::BitVector> io;
    const_cast<RequestData*>(this)->All(io);  // a writer changes no field
    return io.GetBytes();
  }
  void Parse(const Bytes& bytes) override {
    base::FieldReader<base::BitVector> io(bytes);
    All(io);
  }

 private:
  template <class IO>
  void All(IO& io) {
    io.String(FromName);
    io.Long(FromSnuid);
    static_cast<Self*>(this)->Fields(io);
  }
};

}  // namespace larch
