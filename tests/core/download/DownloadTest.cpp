/*
 * Runs the file and asset pack downloads against a small server of its own, with time advanced by
 * hand. RangeServer answers from a map of files, or with whatever a test puts in place of an
 * answer, and keeps a list of the requests. DownloadTest plays one or more program starts on the
 * same storage folder, so a test can break off a download in one start and see what the next one
 * makes of the remains. Outcome starts a download and tells how it ended.
 */
#include <gtest/gtest.h>

#include "core/Config.h"
#include "core/download/MobileAssetDownloader.h"
#include "platform/Device.h"
#include "platform/data/Files.h"
#include "tests/support/RawServer.h"
#include "tests/support/Zip.h"

using namespace core;
using platform::Device, platform::Files, platform::Folder, platform::Runtime;

namespace {

// Serves files in ranges, and remembers what it was asked for.
struct RangeServer {
  std::map<std::string, std::string> files;                // by path
  std::vector<std::string> asked;                          // "/file 0-1024"
  std::function<std::string(const std::string&)> instead;  // of an answer, by what was asked; "" for none

  // Expects a GET request with a Range header spelled as below: the path begins after the four
  // signs of "GET ". The request is noted before anything is decided, so refused ones count too.
  std::string Answer(const std::string& request) {
    const std::string path = request.substr(4, request.find(' ', 4) - 4);
    const size_t at = request.find("Range: bytes=") + 13;
    const std::string range = request.substr(at, request.find('\r', at) - at);
    asked.push_back(path + " " + range);
    if (const std::string other = instead ? instead(asked.back()) : ""; !other.empty()) return other;
    if (!files.contains(path)) return "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n";
    const std::string& file = files.at(path);
    // Both ends are inclusive, so 1500-2999 is 1500 bytes. An end beyond the file is cut by
    // substr, and Part then names the range really sent.
    const size_t from = size_t(LeadingInt(range)), to = size_t(LeadingInt(range.substr(range.find('-') + 1)));
    return Part(file.substr(from, to - from + 1), from, file.size());
  }
  // The range and the size are what the answer claims, so tests can make it claim something false.
  // The body must not be empty, as its last byte is from + length - 1.
  static std::string Part(const std::string& body, size_t from, size_t size) {
    return "HTTP/1.1 206 Partial Content\r\ncontent-range: bytes " + std::to_string(from) + "-" +
           std::to_string(from + body.size() - 1) + "/" + std::to_string(size) +
           "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
  }
  // Declared last, so it is made after the members that Answer uses and goes before them. It holds
  // this, so a RangeServer must stay where it is.
  RawServer server{[this](const std::string& request) { return Answer(request); }};
};

// The seed is fixed, so each call gives the same bytes, and a shorter text is the beginning of a
// longer one.
std::string Noise(size_t size) {
  std::mt19937 random(7);
  std::string text(size, ' ');
  for (char& sign : text) sign = char(random());
  return text;
}

// One start of the program after another, on the same device.
struct DownloadTest : testing::Test {
  // Each call has a context of its own, so only the files below device.path last from one start to
  // the next. The context must be in use before the settings below are made, as they belong to the
  // current one.
  template <class F>
  void Run(F play) {
    Context context;
    const Context::Use use(context);
    Machine::Current().debugLine = [](const std::string&) {};
    Files::Current().open("", device.path);
    // Asset packs are fetched only on phones; on another system their download would be done
    // without a request.
    Device::Current().system = "android";
    Make<Config>("<config><app target='live'><cdn>" + content.server.url + "/</cdn></app></config>", "live");
    play();
  }
  // Opened by path, so it also works between two starts, when no context of Run is in use.
  Folder Storage() const { return Folder(device.path); }

  const TemporaryFolder device;
  RangeServer content;
};

// What a download has come to after a while.
template <class Download>
std::string Outcome(const Ref<Download>& download, int64_t ms = 60000) {
  // Stays empty if nothing ended in time, and would read "donedone" if the end were told twice, so
  // comparing it also checks that it was told once.
  std::string heard;
  // Connected before Start, so an end that is told at once is heard as well.
  const Connection end =
      download->OnComplete.add([&](bool success) { heard += success ? "done" : "failed"; });
  download->Start();
  Runtime::Current().advance(ms);
  return heard;
}

}  // namespace

TEST(FileParts, AreFewAndNotTiny) {
  struct Case {
    int64_t size;
    size_t count;
    int64_t lastFrom;
  };
  // One part for each full 1024 bytes, at least 1 and at most 100, or 200 above 104857600 bytes.
  // The length of a part is rounded up, so the last one is shorter: 50000 / 1024 gives 48 parts of
  // 1042, and the last begins at 47 * 1042 = 48974.
  for (const Case& c : {Case{500, 1, 0}, Case{1030, 1, 0}, Case{2048, 2, 1024}, Case{50000, 48, 48974},
                        Case{104857600, 100, 103809024}, Case{104857601, 200, 104333511}}) {
    const auto plan = FileParts::Plan(c.size);
    EXPECT_EQ(c.count, plan.size()) << c.size;
    EXPECT_EQ(c.lastFrom, plan.back().from) << c.size;
    EXPECT_EQ(c.size - 1, plan.back().to) << c.size;
  }
}

TEST_F(DownloadTest, TheNextStartAsksForWhatIsMissing) {
  const std::string file = content.files["/file"] = Noise(50000);
  const std::string url = content.server.url + "/file";
  Run([&] {
    const auto download = Make<FileDownloader>(url, "file");
    double reached = 0;
    const Connection progress =
        download->OnProgress.add([&](int64_t, int64_t, double fraction) { reached = fraction; });
    // Leaving Run in the middle of the download stands for a program that was ended.
    download->Start();
    while (reached < 0.4) Runtime::Current().advance(1);
  });
  // One entry in the folder is not a part, hence the - 1.
  const size_t kept =
      size_t(std::distance(std::filesystem::directory_iterator(device.path + "/file.parts"), {})) - 1;
  // 0.4 of 50000 is 20000 bytes, a little more than 19 parts of 1042.
  EXPECT_GE(kept, 19u);

  content.asked.clear();
  Run([&] { EXPECT_EQ("done", Outcome(Make<FileDownloader>(url, "file"))); });
  // One request comes on top of those for the missing parts: with 20 kept it is 1 + 28 = 29.
  EXPECT_EQ(1 + 48 - kept, content.asked.size());
  EXPECT_EQ(file, Storage().read("file")->Text());
  EXPECT_FALSE(Storage().exists("file.parts"));
}

TEST_F(DownloadTest, PartsOfAnotherFileAreNotUsed) {
  content.files["/file"] = Noise(50000);
  const std::string url = content.server.url + "/file";
  // Only the last part is refused, so the download fails with parts of the first file left behind.
  content.instead = [](const std::string& asked) {
    return asked.ends_with("-49999") ? "HTTP/1.1 500 No\r\n\r\n" : "";
  };
  Run([&] { EXPECT_EQ("failed", Outcome(Make<FileDownloader>(url, "file"))); });
  content.instead = nullptr;
  // 49999 bytes also make 48 parts of 1042, so the cuts cannot tell the two files apart. A single
  // old part in the result would show among the b's.
  content.files["/file"] = std::string(49999, 'b');  // cut at the same places
  Run([&] { EXPECT_EQ("done", Outcome(Make<FileDownloader>(url, "file"))); });
  EXPECT_EQ(content.files["/file"], Storage().read("file")->Text());
}

TEST_F(DownloadTest, OnlyTheRightBytesAreTaken) {
  // 3000 / 1024 gives two parts of 1500 bytes: 0-1499 and 1500-2999.
  const std::string file = content.files["/file"] = Noise(3000);  // in two parts
  struct Case {
    const char* says;
    std::string instead;  // of the second part
  };
  // Each answer is wrong in its own way: the status, the range, the full size (3001 for 3000), or
  // the number of bytes that arrive. Some have the right length, so the length alone must not
  // decide.
  const Case cases[] = {
      {"an error page of equal length",
       "HTTP/1.1 500 No\r\nContent-Length: 1500\r\n\r\n" + std::string(1500, 'x')},
      {"the whole file", RawServer::Ok(file)},
      {"another range", RangeServer::Part(file.substr(0, 1500), 0, 3000)},
      {"a range of a changed file", RangeServer::Part(std::string(1500, 'x'), 1500, 3001)},
      {"too little", RangeServer::Part(file.substr(1500, 1499), 1500, 3000)},
      {"a cut connection",
       "HTTP/1.1 206 Partial\r\nContent-Range: bytes 1500-2999/3000\r\n"
       "content-length: 1500\r\n\r\n" +
           std::string(300, 'x')},
      {"nothing for too long", "HTTP/1.1 206 Partial\r\nX-Delay: never\r\nContent-Length: 0\r\n\r\n"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.says);
    // Every other request is answered properly, so the failure comes from the second part alone.
    content.instead = [&](const std::string& asked) { return asked == "/file 1500-2999" ? c.instead : ""; };
    Run([&] {
      const auto download = Make<FileDownloader>(content.server.url + "/file", "file");
      // Longer than the usual minute, as one of the answers never comes and has to be given up.
      EXPECT_EQ("failed", Outcome(download, 5 * 60000));
      EXPECT_FALSE(Storage().exists("file"));
      content.instead = nullptr;
      // The same object is started again after its failure, and nothing of the wrong answer may
      // end up in the file.
      EXPECT_EQ("done", Outcome(download));
    });
    EXPECT_EQ(file, Storage().read("file")->Text());
    Storage().remove("file");
  }
}

// Asset packs.

namespace {

using Entries = std::vector<std::pair<std::string, std::string>>;

std::string Get(int version) { return Outcome(Make<MobileAssetDownloader>(version, "h")); }

}  // namespace

TEST_F(DownloadTest, ThePackThatIsNeededIsFetched) {
  const std::string version = "__GFX_VERSION__.txt";
  // The version ends with a line break here and has none in the changes; both must read as 7.
  const std::string whole = Zip({{version, "7\n"}, {"!h/!b/a.pak", "a7"}, {"!h/b.pak", "b7"}});
  struct Case {
    const char* says;
    std::string had;  // in the version file; "" for none
    std::map<std::string, std::string> packs;
    // What is expected: the end, the path of the last request ("" for none), and what b.pak holds
    // afterwards.
    std::string outcome, asked, b;
  };
  const std::string wholeName = "/!packed/!h_0007.zip", changesName = "/!packed/!h_0007c.zip";
  const std::string changes = Zip({{"!h/b.pak", "b7"}, {version, "7"}});
  // The changes serve only a device that is exactly one version behind, and the whole pack is the
  // way out if they are missing. A pack without a version file is unpacked but still fails. With a
  // path that leads out of the folder not even the good entry before it is written, so b.pak stays
  // old.
  const Case cases[] = {
      {"has it", "7", {}, "done", "", "old"},
      {"has a newer one", "12\n", {}, "done", "", "old"},
      {"has none", "", {{wholeName, whole}}, "done", wholeName, "b7"},
      {"has no number", "abc", {{wholeName, whole}}, "done", wholeName, "b7"},
      {"is two behind", "5", {{wholeName, whole}, {changesName, changes}}, "done", wholeName, "b7"},
      {"is one behind", "6", {{wholeName, whole}, {changesName, changes}}, "done", changesName, "b7"},
      {"is one behind, but nobody wrote the changes", "6", {{wholeName, whole}}, "done", wholeName, "b7"},
      {"a pack without version", "", {{wholeName, Zip({{"!h/b.pak", "b7"}})}}, "failed", wholeName, "b7"},
      {"a damaged pack", "5", {{wholeName, Noise(3000)}}, "failed", wholeName, "old"},
      {"a pack that leads out of its folder",
       "5",
       {{wholeName, Zip({{"!h/b.pak", "b7"}, {"../stolen", "x"}, {version, "7"}})}},
       "failed",
       wholeName,
       "old"},
      {"no server", "5", {}, "failed", wholeName, "old"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.says);
    // Takes the version file of the case before with it, which would otherwise decide what is
    // fetched.
    Storage().remove("cdn");
    Storage().write("cdn/!h/b.pak", Bytes("old"));
    if (!c.had.empty()) Storage().write("cdn/" + version, Bytes(c.had));
    content.files = c.packs;
    content.asked.clear();
    Run([&] { EXPECT_EQ(c.outcome, Get(7)); });
    EXPECT_EQ(c.asked,
              content.asked.empty() ? "" : content.asked.back().substr(0, content.asked.back().find(' ')));
    EXPECT_EQ(c.b, Storage().read("cdn/!h/b.pak")->Text());
    EXPECT_FALSE(Storage().exists("stolen"));
    // A finished download must leave no packs folder; after a failure either is accepted.
    EXPECT_TRUE(c.outcome != "done" || !Storage().exists("packs"));
  }
}

// A plain file with the name of a needed folder makes writing fail, which takes the place of a
// full disk. With "packs" the pack cannot be stored, with "cdn" it cannot be unpacked. The last
// case has its file where it disturbs nothing, and fails for want of a pack.
TEST_F(DownloadTest, AFailureSaysWhetherTheDiskIsToBlame) {
  const std::string pack = Zip({{"!h/b.pak", Noise(3000)}, {"__GFX_VERSION__.txt", "7"}});
  const struct {
    const char *says, *inTheWay;  // a file where there is to be a folder
    bool hasPack, isDiskFull;
  } cases[] = {{"no room for the pack", "packs", true, true},
               {"no room for what is in it", "cdn", true, true},
               {"no pack", "elsewhere", false, false}};
  for (const auto& c : cases) {
    Storage().write(c.inTheWay, Bytes("x"));
    content.files = c.hasPack ? std::map<std::string, std::string>{{"/!packed/!h_0007.zip", pack}}
                              : std::map<std::string, std::string>();
    Run([&] {
      const auto assets = Make<MobileAssetDownloader>(7, "h");
      EXPECT_EQ("failed", Outcome(assets)) << c.says;
      EXPECT_EQ(c.isDiskFull, assets->IsDiskFull()) << c.says;
    });
    // Clears the file in the way, and what the download left, before the next case.
    for (const char* path : {"packs", "cdn"}) Storage().remove(path);
  }
}

TEST_F(DownloadTest, APackThatWasHalfUnpackedIsNotFetchedAgain) {
  // The version comes first in the pack, yet it must not be on the device while other files are
  // missing. Otherwise the next start would take the half unpacked version for a complete one.
  Entries entries = {{"__GFX_VERSION__.txt", "7"}};
  // The first of these files is empty, so an entry without bytes is unpacked too.
  for (int i = 0; i < 100; ++i) entries.emplace_back("!h/" + std::to_string(i), Noise(size_t(i)));
  content.files["/!packed/!h_0007.zip"] = Zip(entries);
  Run([&] {
    const auto assets = Make<MobileAssetDownloader>(7, "h");
    // Started without Outcome, because this start has to end while files are still being unpacked.
    assets->Start();
    while (!Storage().exists("cdn/!h/20")) Runtime::Current().advance(1);
  });
  EXPECT_FALSE(Storage().exists("cdn/!h/99"));
  EXPECT_FALSE(Storage().exists("cdn/__GFX_VERSION__.txt"));
  content.asked.clear();
  Run([&] { EXPECT_EQ("done", Get(7)); });
  // The pack from the first start is still on the device and is used again.
  EXPECT_TRUE(content.asked.empty());
  for (const auto& [path, text] : entries) EXPECT_EQ(text, Storage().read("cdn/" + path)->Text());
}

TEST_F(DownloadTest, OnlyPhonesWantPacks) {
  Run([&] {
    // Replaces the system that Run has set. The server has no pack, so a request would end in
    // "failed".
    Device::Current().system = "Linux";
    EXPECT_EQ("done", Get(7));
  });
  EXPECT_TRUE(content.asked.empty());
}
