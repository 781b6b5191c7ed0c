// The body of a form upload: fields and files, kept apart by a boundary that none of them holds.
#pragma once

#include "util/util.h"

namespace base {

using namespace util;

class FBUploadData {
 public:
  void WritePostData(const std::string& name, const std::string& value);
  void WriteFileData(const std::string& fileName, const Bytes& bytes, const std::string& contentType,
                     const std::string& fieldName);

  std::string Boundary() const;  // five hyphens, and a number when a part holds these
  std::string ContentType() const { return "multipart/form-data; boundary=" + Boundary(); }
  Bytes GetPostData() const;

 private:
  std::vector<Bytes> fParts;
};

}  // namespace base
