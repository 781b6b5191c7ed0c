// Turns tables, texts and drawing rules into the files of the game. The content tool is a thin shell around
// it, and the local server asks it for pictures that aren't drawn yet:
//
//   content::Workshop workshop(content::Workshop::Here());
//   workshop.Draw("build/content", "!w/!u/0005/00050090300.pak");  // into build/content/hm/cdn
#pragma once

#include "content/tool/Catalogue.h"
#include "content/tool/Interface.h"
#include "content/tool/Ledger.h"
#include "content/tool/SharedPlaces.h"
#include "content/tool/Texts.h"

namespace content {

struct Folders {
  std::string sources;  // this folder: tables, texts, drawing rules
  std::string emoji;    // the source pictures
  std::string secrets;  // the file of made-up keys
  std::string fonts;    // where the machine keeps them
  std::string edition;  // the one of editions/ whose tables lie over the shared ones
};

class Workshop {
 public:
  // The folders of the checkout that the program was built from.
  static Folders Here(const std::string& edition = "hm");

  // Reads everything and checks it. Throws one error with a line for each fault.
  explicit Workshop(Folders folders);

  // What the builds embed, as plain files in `folder`/EDITION. The content server's files in its folder cdn
  // that are out of date go; with densities given ("w", "h" …) all of theirs are drawn, else each when it is
  // asked for.
  void Write(const std::string& folder, const std::vector<std::string>& densities = {});

  // Draws a file of the content server into `folder`/EDITION/cdn, unless it stands there as it should. False
  // when there is none of this address. For an asset pack, see AssetPack, all that it holds is drawn.
  bool Draw(const std::string& folder, const std::string& address);

  // Overviews for people: all, or those named ("world", "ui-w", "sentences" …).
  void Sheets(const std::string& folder, const std::vector<std::string>& names = {});

 private:
  // How a file of the content server is made: the recipe names all that is not read in the tables meanwhile.
  struct Maker {
    std::string recipe;
    std::function<Bytes()> make;
  };
  std::optional<Maker> MakerOf(const std::string& address) const;
  std::vector<std::string> AddressesOf(const Density& density) const;
  void DrawAll(Ledger& ledger, const std::vector<std::string>& addresses) const;
  void DrawStart(Ledger& ledger, const Row& row, const Language& language) const;
  void ThrowFaults();
  void CheckPictures();
  std::string Home(const std::string& folder) const { return folder + "/" + fFolders.edition; }

  Folders fFolders;
  std::vector<std::string> fFaults;
  Tables fTables;
  Database fDatabase;
  Texts fTexts;
  Emoji fEmoji;
  Lettering fLettering;
  Painter fPainter;
  Interface fInterface;
  Catalogue fCatalogue;
  Ref<larch::Places> fPlaces;
  std::optional<Ledger> fLedger;  // of the folder that was last drawn into
};

}  // namespace content
