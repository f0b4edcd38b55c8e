#pragma once
#include "lumo/gaeb/YGaebX83Reader.h"
#include "lumo/transfer/YImportValidationContext.h"

// Reads a GAEB X83 tender file into a tree of transfer data. False: see GetError. Warnings go to the active error
// handler, section by section.
class Y_GaebX83BelegReader : public Y_GaebX83Reader {
  Y_CLASS(Y_GaebX83BelegReader)
  using Y_GaebX83Reader::Y_GaebX83Reader;
  bool DoWork(const Y_FileName& file, const Y_BelegImportValidationContext& context,
              const Y_GaebX83ImportSettings& settings);

 private:
  static std::unique_ptr<Y_XMLDOMDocument> OpenDocument(const Y_FileName& file, Y_Error& error);
  bool ReadGaeb(Y_XMLDOMNode node, Item& target);
  bool ReadGaebInfo(Node node, Item& target);
  bool ReadPrjInfo(Node node, Item& target);
  bool ReadProjectDescription(Node node, Item& target);
  bool ReadAward(Node node, Item& target);
  bool ReadDataPhase(Node node, Item& target);
  bool ReadAwardInfo(Node node, Item& target);
  bool ReadOwner(Node node, Item& target);
  bool ReadAddress(Node node, Item& sender);
  bool ReadConnection(Node node, const Y_AtVerbindungsArt& kind, Item& sender);
  bool ReadVortext(Node node, Item& target) { return ReadBelegText(node, L"vortext", L"Y_VORTEXT", target); }
  bool ReadNachtext(Node node, Item& target) { return ReadBelegText(node, L"nachtext", L"Y_NACHTEXT", target); }
  bool ReadBelegText(Node node, Text key, Text section, Item& target);
  bool ReadBoQSection(Node node, Item& target);
  bool ReportSectionProgress(Text section, bool read);  // false: it was not read, or the user has cancelled

  Y_BelegImportValidationContext m_context;
};
