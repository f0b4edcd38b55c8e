#pragma once
#include "lumo/managers/YPositionEntryManager.h"
#include "platform/core/XDataType.h"

// Makes and renews what the technique module's data put around a construction: its surcharge factors, its attachments
// with theirs, its technical error, and what it takes from the position before it.
//
// All messages go into the log. An extension that cannot be filled is left out, and the others go on. An attachment is
// known by the id that the data-entry module has for it, and so is the attachment of a surcharge factor.
class Y_KonstruktionsEntryManager : public Y_PositionEntryManager {
  Y_CLASS(Y_KonstruktionsEntryManager)
  using Y_PositionEntryManager::Y_PositionEntryManager;
  Y_KonstruktionsEntry* GetKonstruktionsEntry() const;  // null for another kind: then only the former data can be taken

  // ---- A new construction
  bool SetTechnikErrorFromExchangeItem(const Y_ExchangeItem* data, Y_ErrorLog& log);
  bool InsertZuschlagsFaktoren(Y_ExchangeItem* data, Y_ErrorLog& log) { return InsertZuschlaege(data, {}, log); }
  bool InsertAnbauten(Y_ExchangeItem* data, Y_ErrorLog& log);
  bool InsertAnbauZuschlagsFaktoren(Y_ExchangeItem* anbauData, const Y_ID& anbau, Y_ErrorLog& log) {
    return InsertZuschlaege(anbauData, anbau, log);
  }
  // From the table's latest position, behind what the construction has
  bool TakeFormerData(const Y_ExchangeItem* data, Y_ErrorLog& log);
  bool TakeFormerNotiz(Y_ErrorLog& log);
  bool TakeFormerZubehoer(Y_ErrorLog& log);

  // ---- New data for one that is there. Attachments are renewed in place; surcharge factors are made anew when `neu`
  // says so, and keep what the user chose for their namesakes.
  bool UpdateZuschlagsFaktoren(Y_ExchangeItem* data, const X_Bool& neu, Y_ErrorLog& log) {
    return UpdateZuschlaege(data, {}, neu, log);
  }
  bool UpdateAnbauZuschlagsFaktoren(Y_ExchangeItem* anbauData, const Y_ID& anbau, const X_Bool& neu, Y_ErrorLog& log);
  bool UpdateAnbauten(const X_Int32& preisModus, const X_Bool& texte, Y_ExchangeItem* data, Y_ErrorLog& log);
  bool UpdateAnbau(Y_ExchangeItem* anbauData, Y_ErrorLog& log);
  Y_AnbauEntry* FindAnbauEntry(const Y_ID& anbau) const;

 protected:
  struct ZuschlagWahl {
    X_Id alternative;  // the key of its text; null: it was none
    Y_LStringW preisDarstellung;
  };
  using ZuschlagWahlen = std::map<Y_LStringW, ZuschlagWahl>;  // by article number; the first counts
  void SavePosZuschlagsFaktorDaten(ZuschlagWahlen& wahlen) const { SaveAnbauZuschlagsFaktorDaten(wahlen, {}); }
  void SaveAnbauZuschlagsFaktorDaten(ZuschlagWahlen& wahlen, const X_Id& anbau) const;
  void RestoreZuschlagsFaktorDaten(const ZuschlagWahlen& wahlen, const X_Id& anbau) const;

 private:
  using Elemente = std::vector<Y_ExchangeItemClass*>;
  // The elements of a list that a flag announces. True and nothing: the flag says that there is none.
  bool LiesListe(Y_ExchangeItem* data, const Y_LStringW& flag, const Y_LStringW& key, std::optional<Elemente>& elemente,
                 Y_ErrorLog& log) const;
  // A null attachment stands for the construction itself.
  bool InsertZuschlaege(Y_ExchangeItem* data, const X_Id& anbau, Y_ErrorLog& log);
  bool UpdateZuschlaege(Y_ExchangeItem* data, const X_Id& anbau, const X_Bool& neu, Y_ErrorLog& log);
  void InsertZuschlag(Y_ExchangeItemClass& data, const X_Id& anbau, Y_ErrorLog& log);
  void RemoveZuschlaege(const X_Id& anbau);
  const Y_AnbauEntry* InsertAnbau(Y_ExchangeItemClass& data, Y_ErrorLog& log);  // null: left out
  bool UpdateAnbau(Y_AnbauEntry& anbau, const X_Int32& preisModus, const X_Bool& texte, Y_ExchangeItemClass& data,
                   Y_ErrorLog& log);
  const IPositionEntry* FindFormerPosition(const Y_LStringW& hintKey, Y_ErrorLog& log) const;  // null: nothing to take
};
