#pragma once
#include "lumo/managers/YAnbauZuordnung.h"
#include "lumo/managers/YPositionEntryManager.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/core/XDataType.h"

// Makes and renews what the technique module's data put around a construction: its surcharge factors, its attachments
// with theirs, its technical error, and what it takes from the position before it.
//
// All messages go into the log. An extension that cannot be filled is left out, and the others go on. The data-entry
// module names an attachment by the id of its type, and a construction may have several of one: Y_AnbauZuordnung.
class Y_KonstruktionsEntryManager : public Y_PositionEntryManager {
  Y_CLASS(Y_KonstruktionsEntryManager)
  using Y_PositionEntryManager::Y_PositionEntryManager;
  Y_KonstruktionsEntry* GetKonstruktionsEntry() const;  // null for another kind: then only the former data can be taken

  // ---- A new construction
  bool SetTechnikErrorFromExchangeItem(const Y_ExchangeItem* data, Y_ErrorLog& log);
  bool InsertZuschlagsFaktoren(Y_ExchangeItem* data, Y_ErrorLog& log) { return InsertZuschlaege(data, {}, log); }
  bool InsertAnbauten(Y_ExchangeItem* data, Y_ErrorLog& log);
  bool InsertAnbauZuschlagsFaktoren(Y_ExchangeItem* anbauData, const Y_ID& anbau, Y_ErrorLog& log) {
    return InsertZuschlaege(anbauData, {anbau}, log);
  }
  // From the table's latest position, behind what the construction has
  bool TakeFormerData(const Y_ExchangeItem* data, Y_ErrorLog& log);
  bool TakeFormerNotiz(Y_ErrorLog& log);
  bool TakeFormerZubehoer(Y_ErrorLog& log);

  // ---- New data for one that is there. Attachments are renewed in place; surcharge factors are made anew when `neu`
  // says so, and keep what the user chose for their namesakes.
  bool UpdateZuschlagsFaktoren(Y_ExchangeItem* data, const X_Bool& neu, Y_ErrorLog& log);
  bool UpdateAnbauZuschlagsFaktoren(Y_ExchangeItem* anbauData, const Y_ID& anbau, const X_Bool& neu, Y_ErrorLog& log);
  bool UpdateAnbauten(const X_Int32& preisModus, const X_Bool& texte, Y_ExchangeItem* data, Y_ErrorLog& log);
  bool UpdateAnbau(Y_ExchangeItem* anbauData, Y_ErrorLog& log);
  Y_AnbauEntry* FindAnbauEntry(const Y_ID& anbau);  // that the next data of this type go to

 protected:
  using Zuschlaege = Y_AnbauZuordnung::Zuschlaege;
  using AlteZuschlaege = std::map<Y_LStringW, std::vector<std::unique_ptr<IPosExtensionEntry>>>;  // by article number
  void SavePosZuschlagsFaktorDaten(AlteZuschlaege& alte) const;
  static void SaveAnbauZuschlagsFaktorDaten(AlteZuschlaege& alte, const Zuschlaege& bisherige);
  void RestoreZuschlagsFaktorDaten(const AlteZuschlaege& alte, const Zuschlaege& neue) const;

 private:
  using Elemente = Y_AnbauZuordnung::Elemente;
  using Anbau = Y_AnbauZuordnung::Anbau;
  // The elements of a list that a flag announces. True and nothing: the flag says that there is none.
  bool ReadListe(Y_ExchangeItem* data, const Y_LStringW& flag, const Y_LStringW& key, std::optional<Elemente>& elemente,
                 Y_ErrorLog& log) const;
  struct Besitzer {  // of surcharge factors, as they name it; nothing: the construction itself
    X_Id typ = {}, kid = {};
  };
  bool InsertZuschlaege(Y_ExchangeItem* data, const Besitzer& besitzer, Y_ErrorLog& log);
  // A null attachment stands for the construction itself.
  bool UpdateZuschlaege(Y_ExchangeItem* data, const Y_AnbauEntry* anbau, const Zuschlaege& bisherige, const X_Bool& neu,
                        Y_ErrorLog& log);
  bool UpdateAnbauZuschlaege(Y_ExchangeItem* anbauData, const Anbau& anbau, const X_Bool& neu, Y_ErrorLog& log);
  Zuschlaege GetEigeneZuschlaege() const;  // of the construction itself
  const IPosExtensionEntry* FindZuschlagNach(const Y_AnbauEntry* anbau, const Zuschlaege& bisherige) const;
  // The one that the next of this number takes the place of, or null
  static const IPosExtensionEntry* FindAlten(const AlteZuschlaege& alte, const Y_LStringW& nummer,
                                             const Zuschlaege& neue);
  // In the place of alter, or a new one; in front of vor, or last of its rank. Answers null when it is left out.
  Y_ZuschlagFaktorEntry* InsertZuschlag(Y_ExchangeItemClass& data, const Besitzer& besitzer,
                                        const IPosExtensionEntry* alter, const IPosExtensionEntry* vor,
                                        Y_ErrorLog& log);
  Y_ZuschlagFaktorEntry* KeepZuschlag(const IPosExtensionEntry& alter, const IPosExtensionEntry* vor);
  bool IsBestellbar(const Y_ExchangeItemClass& anbau) const;
  bool InsertAnbau(Y_ExchangeItemClass& data, const Y_ExchangeItemClass& konstruktion, Y_ErrorLog& log);
  void RemoveAnbauten(const std::vector<Anbau>& entfallene);
  void ReplaceImportierten(IPosExtensionEntry& neu);
  bool UpdateAnbau(const Anbau& anbau, const X_Int32& preisModus, const X_Bool& texte, Y_ExchangeItemClass& data,
                   Y_ErrorLog& log);
  const IPositionEntry* FindFormerPosition(const Y_LStringW& hintKey, Y_ErrorLog& log) const;  // null: nothing to take

  void RestorePreis(const Y_ZuschlagFaktorEntry& alter, Y_ZuschlagFaktorEntry& neuer) const;
  Y_AtArtikelPreisBasis GetPreisBasis() const;  // of the position

  const Y_AtArtikelPreisBasis m_bisherigeBasis = GetPreisBasis();
  Y_AnbauZuordnung m_anbauten{GetKonstruktionsEntry()};
};
