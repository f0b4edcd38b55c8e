#pragma once
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntry.h"
#include "lumo/gaeb/YGaebX83ImportSettings.h"
#include "platform/core/IWorkerThread.h"
#include "support/TempFolder.h"
#include "support/TestVorgang.h"

// The pieces of a small tender. The id of each is "ID" and its own part of the number, unless another is given.
namespace X83 {
using Xml = std::string;
Xml Tender(const Xml& body, const Xml& boqInfo = {}, const Xml& award = {});  // without boqInfo: numbers as 01.0010
Xml Level(const std::string& type);
Xml Category(const std::string& number, const Xml& body, const std::string& id = {});
Xml List(const Xml& entries);
Xml Item(const std::string& number, const Xml& content = "<Qty>1</Qty>", const std::string& id = {});
Xml Markup(const std::string& number, const std::string& type, const Xml& content = {});
Xml Description(const std::string& shortText, const Xml& detail = {});
Xml Paragraph(const std::string& text);
Xml Gap(int label);  // for the bidder
}  // namespace X83

// A process that reads tenders and answers them. It is its own progress window.
class TestGaeb : public TestVorgang, public IWorkerThread {
 public:
  bool TryImport(const X83::Xml& tender);  // into lv, as a document of the process; false: see failure
  void Import(const X83::Xml& tender) {
    const bool imported = TryImport(tender);
    Verlange(imported, "import: " + failure.ToString().ToUtf8());
  }
  X83::Xml Export();  // the bid

  Y_LvTab& Table() const { return *lv->GetLeistungsVerzeichnisDaten(); }
  ILvTabEntry& Entry(const Y_LStringW& number) const;
  std::string LongText(const Y_LStringW& number) const;  // with "|" between its lines
  void SetPrice(ILvTabEntry& item, double price);        // one that is split: of each share. The sums do not follow.

  bool HasToAbort() const override { return int(progress.size()) >= stepsUntilCancel; }
  void ReportProgress(const Y_LStringW& text, int, int, bool) override { progress.push_back(text); }

  TempFolder folder;
  Y_GaebX83ImportSettings settings;
  Y_LeistungsVerzeichnis* lv = nullptr;
  Y_Error failure;
  std::vector<Y_LStringW> progress;
  int stepsUntilCancel = std::numeric_limits<int>::max();
};
