/*
 * Stores ways to reach a partner, each a kind with its value and comment, and finds them by
 * position or kind. For field keys the list builds the key of a kind from the text and delivers
 * the value of the first contact of that kind.
 */
#include "platform/trade/YItKontakt.h"

#include "platform/appfw/YFieldContainer.h"

Y_ItKontakt::Y_ItKontakt(const Y_AtVerbindungsArt& art, const Y_LStringW& wert) : m_Wert(wert), m_art(art) {}
Y_LStringW Y_ItKontakt::GetVerbindungsArt() const { return m_art.Get(); }
Y_LStringW Y_ItKontakt::GetVerbindungsArtT() const { return m_art.GetT(); }
bool Y_ItKontakt::SetVerbindungsArt(const Y_LStringW& key, Y_Error* error) { return m_art.Set(key, error); }
bool Y_ItKontakt::IsLieferAdressenVerbindung() const {
  // A new delivery kind must be added here, or IsAdressenVerbindung will count it among the
  // ordinary ones.
  return m_art.IsPhone_Liefer() || m_art.IsMobil_Liefer() || m_art.IsEMail_Liefer() || m_art.IsFax_Liefer();
}
void Y_ItKontakt::Fields(Y_Fields& f) {
  f.Version(L"Y_ItKontakt", 1);
  f(L"type", m_art);
  f(L"value", m_Wert);
  f(L"comment", m_Kommentar);
}

int Y_ItKontaktListe::GetAnzahl() const { return Anzahl(); }
const Y_ItKontakt* Y_ItKontaktListe::GetItKontaktAt(int index) const {
  return index >= 0 && index < Anzahl() ? &(*this)[std::size_t(index)] : nullptr;
}
const Y_ItKontakt* Y_ItKontaktListe::GetFirstItKontaktOfType(const Y_AtVerbindungsArt& art) const {
  return pFind(&Y_ItKontakt::GetVerbindungsArt, art.Get());
}
bool Y_ItKontaktListe::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                          Y_FieldContainerInfo*) const {
  Y_AtVerbindungsArt art;
  // The field key is the kind without its prefix, in any case: "x" is looked up as "ITVERBART_X".
  // False means that no such kind exists.
  if (key.IsEmpty() || !art.Set(L"ITVERBART_" + key.ToUpper())) return false;
  const Y_ItKontakt* const kontakt = GetFirstItKontaktOfType(art);
  // A known kind without a contact gives an empty text and still counts as answered.
  item.GetValue().SetStringValue(kontakt ? kontakt->GetWert() : Y_LStringW());
  return true;
}
