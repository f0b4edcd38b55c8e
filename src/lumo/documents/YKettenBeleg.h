#pragma once
#include "lumo/documents/YBeleg.h"

// One of the documents that bill an order step by step: down payments, then partial invoices, then the final invoice.
// The order is its reference. Its predecessor is the step before it, or the order, and what that billed is deducted.
class Y_KettenBeleg : public Y_Beleg {
 public:
  bool HasVorgaengerAbschlagsZahlung() const;
  bool HasVorgaengerTeilRechnung() const;
  bool GetVorgaengerAbschlagsZahlungsIds(Y_Kid_Array& belege) const;  // both append, the nearest first
  bool GetVorgaengerTeilRechnungsIds(Y_Kid_Array& belege) const;

  void SetReferenzBelegId(const X_Id& kid) override { m_referenzId = kid; }
  void SetVorgaengerBelegId(const X_Id& kid) override { m_vorgaengerId = kid; }

 protected:
  using Y_Beleg::Y_Beleg;
  void KettenFields(Y_Fields& f, bool alsKid);  // old records hold ids that cannot be null
  void WriteKette(Y_ExchangeItemClass& item) const;
  bool ReadKette(const Y_ExchangeItemClass& item);
  bool FolgeAuf(const IBeleg* vorgaenger);  // false: there is none

  // Deducts the predecessor: a line for each of its VAT keys, with the text that the function gives it.
  using Y_ZeilenText = std::function<bool(Y_AbschlagZahlungsEntry& zeile, const Y_ID& mwstKey,
                                          Y_MultiLanguageRTFText& text, Y_Error& error)>;
  bool ZieheAbschlagsZahlungAb(const IBeleg& vorgaenger, bool mitDessenAbzuegen, const Y_ZeilenText& zeilenText);

 private:
  bool GetVorgaengerIds(const Y_AtVKBelegArt& art, Y_Kid_Array& belege) const;
};
