#pragma once
#include "lumo/postab/YPosTabEntryDaten.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YTechnikInfos.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/core/YCompressedArchive.h"
#include "platform/core/YErrorHandler.h"

class Y_AuswertenderPreisManager;
class Y_StammdatenLeser;

// What an entry keeps of the technique module that made it. A kind stores only what it has a use for.
struct Y_TechnikWerte {
  Y_TechnikModulKey m_technicKey;
  Y_TechnikFormKey m_formKey;
  Y_TechnikAuswertArt m_auswertArt;  // of the evaluation that the price has
  Y_TechnikPosStatus m_technikStatus;
  Y_LStringW m_tecDesc;
  Y_CompressedArchive m_technikdaten;  // only the module can read them
  Y_MaterialListe m_materialListe;
  Y_PosTabEntryError m_technikError;
};

// The technical side of constructions, attachments, and technical articles on all three levels: its data, and the
// steps by which they come from the module.
class Y_TechnikTeil : protected Y_TechnikWerte {
 public:
  static const Y_TechnikTeil* Von(const IPosTabEntry* entry) {  // null for another kind
    return dynamic_cast<const Y_TechnikTeil*>(entry);
  }

  const Y_TechnikModulKey& GetTechnicKey() const { return m_technicKey; }
  Y_LStringW GetModulName() const { return m_technicKey.GetModulName(); }
  const Y_TechnikFormKey& GetFormKey() const { return m_formKey; }
  const Y_TechnikAuswertArt& GetAuswertBasis() const { return m_auswertArt; }
  const Y_TechnikPosStatus& GetTechnikPosStatus() const { return m_technikStatus; }
  Y_LStringW GetTecEntryDesc() const { return m_tecDesc; }
  virtual Y_ArchiveRef GetTechnikdaten() const { return m_technikdaten.GetDataUncompressed(); }
  const Y_MaterialListe& GetMaterialListe() const { return m_materialListe; }
  X_String GetKeyPreisTab() const;  // these two: null without an evaluation
  X_String GetPreisTabFormel() const;
  // For those who fill or re-key an entry field by field and then mark it dirty
  const Y_TechnikWerte& GetTechnikWerte() const { return *this; }
  Y_TechnikWerte& GetTechnikWerte() { return *this; }

  // What the module found wrong with it; new errors replace the old ones
  const Y_PosTabEntryError& GetTechnikError() const { return m_technikError; }
  void SetTechnikError(const Y_Error& error);
  void SetTechnikError(const Y_ErrorLog& log);
  void ResetTechnikError() { m_technikError.RemoveAll(); }

  // The module's own record of a service-based entry
  void SetTechnikPosStatusDirty(bool dirty) { m_technikStatus.SetDirty(dirty); }
  bool UpdateServiceStateDaten(const Y_ExchangeItemClass* antwort, Y_Error& error) {
    return ReadServiceStatus(antwort, m_technikStatus, error);
  }
  static bool ReadServiceStatus(const Y_ExchangeItemClass* antwort, Y_TechnikPosStatus& status, Y_Error& error);
  // A part of an answer of the module; false: it cannot be read, and the error says so of the name.
  static bool ReadTeil(const Y_ExchangeItem* item, Y_Record& teil, const Y_LStringW& name, Y_Error& error);

  static Y_CompressedArchive LeereDaten();  // of a new entry

 protected:
  using Leser = Y_StammdatenLeser;
  explicit Y_TechnikTeil(IPosTabEntry& entry) : m_teilEntry(entry) {}
  Y_TechnikTeil(const Y_TechnikTeil&) = delete;
  virtual ~Y_TechnikTeil() = default;

  bool DuplicateServiceSatz();                      // for an entry that was taken over; false: reported
  void SetAltenDatengeber(const Y_ID& datengeber);  // old records of one configurator name none

  // Steps on the module's data. A part that cannot be read is logged under the name given, and stays as it was.
  static bool ReadTeil(const Leser& leser, const Y_LStringW& key, const Y_LStringW& name,
                       const std::function<bool(const Y_ExchangeItem*)>& read);
  template <class Teil>
  static bool ReadTeil(const Leser& leser, const Y_LStringW& key, const Y_LStringW& name, Teil* teil) {
    return ReadTeil(leser, key, name, [&](const Y_ExchangeItem* item) {
      Teil gelesen;
      if (!gelesen.FromExchangeItem(item)) return false;
      *teil = std::move(gelesen);
      return true;
    });
  }
  static bool ReadDaten(const Leser& leser, const Y_LStringW& key, Y_CompressedArchive& daten);
  bool ReadKeys(const Leser& leser, const Y_LStringW& formName = L"Form-Key");  // and the description
  bool ReadStatus(const Leser& leser) { return ReadTeil(leser, L"technikposstatus", L"Tec-Status", &m_technikStatus); }
  bool ReadMaterial(const Leser& leser, bool vorhanden);                // none: the list is emptied
  bool ReadLieferInfo(const Leser& leser, bool mitLieferTagen = true);  // true
  bool ReadSkizze(const Leser& leser);  // a picture that the entry refers to stays the one that is shown
  bool ReadGewicht(const Leser& leser) const;
  bool ReadVermassung(const Leser& leser) const;

  // What an update does with the price
  enum class AT_Preise { Unberuehrt, VkPreisBleibt, Neu };
  static AT_Preise AlsPreise(const X_Bool& neu);
  bool UnterPreisKonstanz(AT_Preise preise, const std::function<bool()>& step) const;
  // Evaluation and price basis. The entry takes each of the two kinds once a basis of that kind stands.
  bool RenewPreise(const Leser& leser, Y_AuswertenderPreisManager& manager, const Y_TechnikAuswertArt& art,
                   AT_Preise preise);

  // For an entry that is not evaluated by materials and times. False or null: reported.
  bool SwitchToKalkulation(Y_AuswertenderPreisManager& manager);
  // The same for any evaluation
  std::unique_ptr<Y_PosTabEntryVglKalkPreis> CreateVglKalkPreis(Y_AuswertenderPreisManager& manager,
                                                                Y_LumoAnsicht ansicht) const;

  IPosTabEntry& m_teilEntry;
};

// What constructions and attachments keep beside that
struct Y_KonstruktivWerte {
  Y_ID m_inputsvcEntryId;  // of its type in the data-entry module
  Y_CompressedArchive m_grunddaten;
  Y_LStringW m_grunddatenKurzBez;
  Y_TechnikInfos m_technikInfos;
};

class Y_KonstruktivTeil : public Y_TechnikTeil, protected Y_KonstruktivWerte {
 public:
  // The price modes of an update. A null one leaves the price alone; the last two take the basis that the module names.
  static constexpr int VkPreisBleibt = 0, NachAuswertung = 1, NachAenderung = 2;
  static bool MitNeuenPreisen(const X_Int32& modus) { return AlsPreise(modus) == AT_Preise::Neu; }
  // The kind of evaluation was a key once. The first record version that holds the kind may have it as the text still.
  static void ReadAlteArt(Y_TechnikAuswertArt& art);

  const Y_ID& GetInputsvcEntryId() const { return m_inputsvcEntryId; }
  virtual Y_ArchiveRef GetGrunddaten() const { return m_grunddaten.GetDataUncompressed(); }
  virtual Y_LStringW GetGrunddatenKurzBez() const { return m_grunddatenKurzBez; }
  const Y_TechnikInfos& GetTechnikInfos() const { return m_technikInfos; }
  const Y_KonstruktivWerte& GetKonstruktivWerte() const { return *this; }
  Y_KonstruktivWerte& GetKonstruktivWerte() { return *this; }

 protected:
  using Y_TechnikTeil::Y_TechnikTeil;
  static AT_Preise AlsPreise(const X_Int32& modus);

  bool ReadGrunddaten(const Leser& leser);
  bool ReadAuswertArt(const Leser& leser, Y_TechnikAuswertArt& art) const;
  bool ReadTechnikInfos(const Leser& leser);
  bool InitRuestZeiten(const Leser& leser) const;  // for its pieces
  bool InitZeiten(const Leser& leser) const;
  bool RenewZeiten(const Leser& leser, AT_Preise preise) const;
  bool InitRabatt(const Leser& leser, const Y_MultiState& zuordnungen = {}) const;
  bool InitPreise(const Leser& leser, Y_AuswertenderPreisManager& manager) const;
  void AuswertArtField(Y_Fields& f, int version, int alsKeySeit, int seit);
  void AltePreisTabellenFields(Y_Fields& f) const;
};

// Reads the parts of an exchange item. False: one cannot be read, or is missing though it is required, which is
// reported.
class Y_TeilLeser {
 public:
  Y_TeilLeser(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) : m_item(item), m_info(info) {}
  template <class Teil>
  bool Pflicht(const Y_LStringW& key, Teil& teil) const {
    return YReadObject(m_item, key, teil, m_info);
  }
  template <class Teil>
  bool Wahlweise(const Y_LStringW& key, Teil& teil) const {
    return YReadObject(m_item, key, teil, m_info, Y_IfMissing::Skip);
  }
  template <class Teil>
  bool SonstLeer(const Y_LStringW& key, Teil& teil) const {
    teil.RemoveAll();
    return Wahlweise(key, teil);
  }
  bool Daten(const Y_LStringW& key, Y_CompressedArchive& daten) const;  // required; also as the blob that modules send
  Y_ArchiveRef Blob(const Y_LStringW& key) const;                       // null: none

 private:
  const Y_ExchangeItemClass& m_item;
  Y_ExchangeContainerInfo* m_info;
};
