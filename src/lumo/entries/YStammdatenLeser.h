#pragma once
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/appfw/YRequired.h"

class Y_BestellungsPosTabEntrySettingsChecker;

// The steps by which entries are filled and renewed from a record of master data. A kind names those that it runs, in
// its order; a step that answers false has said why in the log, and what the earlier ones set stays.
class Y_StammdatenLeser {
 public:
  // Runs the steps. It fails too, with the reason, when a value on the way did not convert; and without a record. In a
  // purchase order the entry is then priced for buying.
  static bool Run(IPosTabEntry& entry, Y_ExchangeItemClass* data, Y_ErrorLog& log,
                  const std::function<bool(Y_StammdatenLeser&)>& steps);
  Y_ExchangeItemClass& Data() const { return m_data; }
  Y_ErrorLog& Log() const { return m_log; }

  // Values. One that is missing or null leaves the field as it is.
  template <class T>
  bool Read(const Y_LStringW& key, T& field) const {
    return YReadValue(m_data, key, field);
  }
  template <class T>
  bool Read(const Y_LStringW& key, X_DataType<T>& field) const {
    T value{};
    const bool there = Read(key, value);
    if (there) field = value;
    return there;
  }
  // Of an enumeration: a text that it does not have is missing.
  template <class Art>
  bool ReadArt(const Y_LStringW& key, Art& art) const {
    Y_LStringW name;
    return Read(key, name) && !name.IsEmpty() && art.Set(name);
  }
  bool ReadPreisBasis(Y_AtArtikelPreisBasis& art) const { return ReadArt(L"preisbasis", art); }
  template <class T>
  bool Require(const Y_LStringW& key, T& field) const {
    return Read(key, field) || Fail(L"YAPPFW_ERR_MISSING_XVALUE", {key});
  }

  // Messages
  bool Fail(const Y_LStringW& key, const Y_StringParam_List& params = {}) const;       // false
  bool Check(bool ok, const Y_Error& reason) const;                                    // answers ok
  bool Check(const Y_LStringW& key, const std::function<bool(Y_Error&)>& step) const;  // its reasons are the details
  void Warn(const Y_Error& reason) const { m_log.AddWarning(reason); }                 // what the entry goes on without
  void ReadEntbehrliches(const std::function<bool(Y_Error&)>& step) const;  // when it fails, that is a warning
  void WarnDefault(const Y_LStringW& name, const Y_LStringW& kept) const;

  // A deleted record is refused, one in the trash can is worth a warning. The messages can call one of the article
  // module one of the technique module, and the other way round.
  enum AT_Satz { Artikel, Technik };
  bool Presence(AT_Satz satz = Artikel) { return Presence(satz, satz); }
  bool Presence(AT_Satz satz, AT_Satz genannt);
  bool WarnIfInTrashCan() const;  // true

  std::unique_ptr<Y_PositionsStatus> CreateStatus(int stueck) const;  // of so many new pieces; null: impossible
  bool Picture() const;
  bool Menge(const std::function<bool(Y_ArtikelMenge&, Y_Error&)>& init) const;
  bool Gewicht(bool (Y_ArtikelGewicht::*init)(const Y_ExchangeItem*,
                                              Y_Error&) = &Y_ArtikelGewicht::InitByArtikelData) const;
  bool Zeiten() const;
  bool UpdateZeiten() const;  // the rates of their workplaces
  bool UpdateMengeGewichtZeiten(const Y_MultiState& zuordnungen) const;
  bool Rabatt(const Y_ID& artikel, const Y_MultiState& zuordnungen = {},
              const Y_LStringW& key = L"kid_rabattgruppe") const;

  // These warn when the record does not say. The last three always answer true.
  bool Intern(const Y_LStringW& key, const std::function<bool(bool)>& change) const;
  bool PreisDarstellung(const Y_LStringW& key = L"zubpreisdarst") const;
  bool PreisBasisArt() const;
  bool TextBasisArt() const;

  // Evaluation and price of a sales article. The setting of the document, which may be null, wins over the record.
  bool ArtikelPreis(const Y_BelegEinstellung* einstellung) const;
  // The same anew, for the installation kind that the entry has; by the price basis in the record, if it may be read
  bool RenewArtikelPreis(const Y_AtMontageArt& montageArt, bool readPreisBasis) const;
  bool UpdatePreisZuordnung(const Y_MultiState& zuordnungen) const;

  // What an assignment update leaves or takes, by where the line came from
  using Von = Y_TransferDatenBasis;
  static bool KeepsMontageArt(const Y_MultiState& von) { return IsAus(von, Von::ModeAustauschBeleg); }
  static bool KeepsBestellDaten(const Y_MultiState& von) { return IsAus(von, Von::ModeAustauschBeleg); }
  static bool KeepsAuswertung(const Y_MultiState& von) { return IsAus(von, Von::ModeWebShop); }
  static bool KeepsGewicht(const Y_MultiState& von) { return IsAus(von, Von::ModeOrgadata, Von::ModeNorlat); }
  static bool KeepsEigenenRabatt(const Y_MultiState& von) { return IsAus(von, Von::ModeOrgadata, Von::ModeNorlat); }
  static bool TakesPreisBasis(const Y_MultiState& von) { return IsAus(von, Von::ModeNorlat); }
  static bool KeepsRabatte(const Y_MultiState& von) {
    return IsAus(von, Von::ModeAustauschBeleg, Von::ModePositionsImport);
  }
  static bool TakesPicture(const Y_MultiState& von) {
    return IsAus(von, Von::ModeBestellung, Von::ModeWebShop, Von::ModeGutmann);
  }
  static bool TakesDarstellung(const Y_MultiState& von) { return IsAus(von, Von::ModeBestellung, Von::ModeGutmann); }
  // The import's only option: the machining instructions that came with it stay.
  static bool KeepsBearbeitungen(const Y_MultiState& optionen) { return optionen.GetStates() & 0x1; }

 private:
  Y_StammdatenLeser(IPosTabEntry& entry, Y_ExchangeItemClass& data, Y_ErrorLog& log)
      : m_entry(entry), m_daten(entry.GetDaten()), m_data(data), m_log(log) {}
  static bool IsAus(const Y_MultiState& von, auto... quellen) { return (von.IsStateSet(quellen) || ...); }
  void Warn(const Y_LStringW& key, const Y_StringParam_List& params) const;
  void WarnIfAndereEinheit() const;
  bool ConvertPreis(const Y_Menge& gesendete) const;
  bool FindEinkaufsPreise(Y_BestellungsPosTabEntrySettingsChecker& checker) const;

  IPosTabEntry& m_entry;
  Y_PosTabEntryDaten& m_daten;
  Y_ExchangeItemClass& m_data;
  Y_ErrorLog& m_log;
  Y_LStringW m_trashCanWarning;  // empty: the record is not in there
};
