#include "base/FBUploadData.h"

#include <algorithm>

namespace base {

constexpr Literal kLineBreak = "\r\n", kDoubleDash = "--";

static std::string Quoted(const std::string& name) {
  std::string quoted = "\"";
  for (const char c : name)
    quoted += c == '"' ? "%22" : c == '\r' ? "%0D" : c == '\n' ? "%0A" : std::string(1, c);
  return quoted + "\"";
}

void FBUploadData::WritePostData(const std::string& name, const std::string& value) {
  fParts.emplace_back("Content-Disposition: form-data; name=" + Quoted(name) + "\r\n\r\n" + value);
}

void FBUploadData::WriteFileData(const std::string& fileName, const Bytes& bytes,
                                 const std::string& contentType, const std::string& fieldName) {
  Bytes part("Content-Disposition: form-data; name=" + Quoted(fieldName) + "; filename=" + Quoted(fileName) +
             "\r\nContent-Type: " + (contentType.empty() ? "application/octet-stream" : contentType) +
             "\r\n\r\n");
  part.Append(bytes);
  fParts.push_back(std::move(part));
}

std::string FBUploadData::Boundary() const {
  std::string boundary = "-----";
  const auto isTaken = [&](const Bytes& part) {
    return part.Text().find(kDoubleDash + boundary) != std::string::npos;
  };
  for (int n = 1; std::any_of(fParts.begin(), fParts.end(), isTaken); ++n)
    boundary = "-----" + std::to_string(n);
  return boundary;
}

Bytes FBUploadData::GetPostData() const {
  const std::string delimiter = kDoubleDash + Boundary();
  Bytes body;
  for (const Bytes& part : fParts) {
    body.Append(delimiter + kLineBreak);
    body.Append(part);
    body.Append(kLineBreak);
  }
  body.Append(delimiter + kDoubleDash);
  return body;
}

}  // namespace base
