/*
 * Writes named values of a technical entry into an exchange item, one small group per call. The
 * calls return the object itself, so a caller chains those it needs and thereby sets the order of
 * the items. The object holds only references: the target and the entry must outlive it. The entry
 * is seen through two of its types at once, one for the trade data and one for the technique data.
 */
#include "lumo/production/YTechnikAnfrage.h"

#include "lumo/subentries/YAnbauEntry.h"
#include "platform/appfw/YSubItem.h"

using Self = Y_TechnikAnfrage::Self;

// Returns a const reference so that the next call can follow on the same temporary; that reference
// must not be kept beyond the full expression.
template <class Wert>
Self Y_TechnikAnfrage::Add(const Y_LStringW& key, const Wert& wert) const {
  m_ziel.AddItem(key, wert);
  return *this;
}

Self Y_TechnikAnfrage::AddRecord(const Y_LStringW& key, const Y_Record& record) const {
  YAddObject(m_ziel, key, record);
  return *this;
}

// Static, so that a key can also be written without an entry at hand.
void Y_TechnikAnfrage::AddModul(Y_ExchangeItemClass& ziel, const Y_TechnikModulKey& key) {
  ziel.AddItem(L"modulname", key.GetModulName());
  ziel.AddItem(L"modulsektion", key.GetSection());
  ziel.AddItem(L"modulclass", key.GetModulClass());
}

Self Y_TechnikAnfrage::Modul() const {
  AddModul(m_ziel, m_technik.GetTechnicKey());
  return *this;
}

Self Y_TechnikAnfrage::Nr() const { return Add(L"nr", m_entry.GetArtikelNr()); }
Self Y_TechnikAnfrage::Technikdaten() const { return Add(L"technikdaten", X_Blob(m_technik.GetTechnikdaten())); }
Self Y_TechnikAnfrage::PreisBasis(const Y_AtArtikelPreisBasis& basis) const { return Add(L"preisbasis", basis.Get()); }
Self Y_TechnikAnfrage::PreisTabelle() const { return Add(L"preistabelle", m_technik.GetKeyPreisTab()); }
Self Y_TechnikAnfrage::PreisTabellenFormel() const {
  return Add(L"preistabellenformel", m_technik.GetPreisTabFormel());
}
Self Y_TechnikAnfrage::Datengeber() const { return Add(L"iddatengeber", m_entry.GetIdDatengeber()); }
Self Y_TechnikAnfrage::AuswertArt(const Y_TechnikAuswertArt& art) const { return AddRecord(L"technikauswertart", art); }
Self Y_TechnikAnfrage::Sprache() const { return Add(L"sprachcode", m_entry.GetMandantenIsoSprachCode()); }
Self Y_TechnikAnfrage::GpSprache() const { return Add(L"gp_sprachcode", m_entry.GetGpIsoSprachCode()); }
// Written for entries of both sorts, unlike the records of ServiceDaten, which only service based
// ones get.
Self Y_TechnikAnfrage::ServiceObj() const { return Add(L"service_obj", m_entry.IsServiceBased()); }
Self Y_TechnikAnfrage::Skript(const Y_LStringW& key, const Y_ArchiveRef& skript) const {
  return Add(key, X_Blob(skript));
}

Self Y_TechnikAnfrage::ServiceDaten() const {
  // The chain simply goes on, with nothing added to the target.
  if (!m_entry.IsServiceBased()) return *this;
  AddRecord(L"technikmodulkey", m_technik.GetTechnicKey());
  // Only an attachment has these size records; for one, they stand between the key and the status.
  if (const auto* anbau = dynamic_cast<const Y_AnbauEntry*>(&m_entry))
    AddRecord(L"anbau_massvorgaben", anbau->GetAnbauMassVorgaben());
  return AddRecord(L"technikposstatus", m_technik.GetTechnikPosStatus());
}

Self Y_TechnikAnfrage::Id() const {
  // A cast to a reference throws std::bad_cast where the entry is no Y_KonstruktivTeil, so this
  // call and Grunddaten must not be chained for other entries.
  return Add(L"id", dynamic_cast<const Y_KonstruktivTeil&>(m_technik).GetInputsvcEntryId());
}

Self Y_TechnikAnfrage::Grunddaten() const {
  const auto& teil = dynamic_cast<const Y_KonstruktivTeil&>(m_technik);
  return Add(L"grunddaten", X_Blob(teil.GetGrunddaten())).Add(L"grunddaten_kurzbez", teil.GetGrunddatenKurzBez());
}
