/*
 * Checks the bytes of a multipart form body with fields and files. An empty content type becomes
 * application/octet-stream.
 */
#include "base/FBUploadData.h"

#include <gtest/gtest.h>

using namespace base;

TEST(FBUploadData, KeepsFieldsAndFilesApart) {
  FBUploadData body;
  body.WritePostData("message", "hi");
  body.WriteFileData("m.jpg", Bytes("JPEG"), "", "image");
  EXPECT_EQ(
      "-------\r\nContent-Disposition: form-data; name=\"message\"\r\n\r\nhi\r\n"
      "-------\r\nContent-Disposition: form-data; name=\"image\"; filename=\"m.jpg\"\r\n"
      "Content-Type: application/octet-stream\r\n\r\nJPEG\r\n"
      "---------",
      body.GetPostData().Text());
}

TEST(FBUploadData, NoValueCanEndItsPart) {
  FBUploadData body;
  // The value holds the lines "-------" and "-------1", which the plain boundary and the one
  // ending in 1 would produce, so the number rises to 2. Quotes and line breaks in the name are
  // percent-encoded, or they would end the header.
  body.WritePostData("a\"\r\nb", "one\r\n-------\r\n-------1\r\ntwo");
  EXPECT_EQ("multipart/form-data; boundary=-----2", body.ContentType());
  EXPECT_EQ(
      "-------2\r\nContent-Disposition: form-data; name=\"a%22%0D%0Ab\"\r\n\r\n"
      "one\r\n-------\r\n-------1\r\ntwo\r\n-------2--",
      body.GetPostData().Text());
}
