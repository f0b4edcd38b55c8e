#pragma once
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "platform/calc/YTransferBelegSettings.h"
#include "platform/core/IWorkerThread.h"
#include "support/TempFolder.h"
#include "support/TestVorgang.h"

// A company that sends and receives files. Only one lives at a time: the master-data servers are those of the process.
class TestTransfer : public TestVorgang, public IWorkerThread {
 public:
  TestTransfer();

  // An outgoing document with the positions of a new order (for an inquiry: quote): two coloured windows of 1200 x 1400
  // with a roller shutter and a lockable handle each, a text, and three handles. The receiver knows this company as
  // K-100.
  Y_OutTransferBeleg& NeuerAusgang(const Y_LStringW& className = L"Y_AusgehendeBestellung");
  std::string Sende(Y_OutTransferBeleg& beleg, Y_TransferBelegExportSettings settings = {});  // the file's content

  // Null or false: see gruende. A document is not yet inserted.
  std::unique_ptr<Y_InTransferBeleg> Empfange(const std::string& datei);
  std::unique_ptr<Y_InTransferBeleg> EmpfangeVomShop(const std::string& datei);
  bool EmpfangePositionen(IBeleg& beleg, const std::string& datei);
  Y_TransferBelegImportSettings empfang;  // what the receiver has chosen
  Y_Error gruende;
  std::string GetGruende() const { return gruende.ToString().ToUtf8() + GetMeldungen(); }

  bool HasToAbort() const override { return schritteBisZumAbbruch <= 0; }
  void ReportProgress(const Y_LStringW&, int, int, bool) override { --schritteBisZumAbbruch; }
  std::int64_t schritteBisZumAbbruch = INT64_MAX;
  TempFolder ordner;

 private:
  Y_TransferBelegImportSettings Lege(const std::string& datei) const;
  template <class Manager>
  std::unique_ptr<Y_InTransferBeleg> EmpfangeMit(const std::string& datei);
};

bool HatKey(const Y_Error& error, const Y_LStringW& key);
std::string Ersetzt(std::string text, const std::string& alt,
                    const std::string& neu);  // its first place; throws without
