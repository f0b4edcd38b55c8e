/*
 * Brings the times from a module's answer into a Y_ArtikelZeit. Setting and updating both locate
 * the list through FindListe, gather the times in a separate list and pass it to Replace last,
 * once reading has succeeded.
 */
#include "lumo/production/YKonstruktionsEntryZeitenManager.h"

#include "lumo/production/YArtikelZeit.h"
#include "platform/appfw/YRequired.h"

bool Y_KonstruktionsEntryZeitenManager::FindListe(const Y_ExchangeItem* item, const Y_ExchangeItemSequence*& liste) {
  const Y_ExchangeItemClass* daten = YItemClass(item);
  bool mitListe = false;
  if (!m_entry || !daten || !YReadRequired(*daten, L"with_zeitenliste", mitListe, &GetError())) return false;
  liste = mitListe ? YRequiredSequence(*daten, L"kalkzeitliste", &GetError()) : nullptr;
  // An announced list that is missing is an error; a null list is valid only when none was
  // announced.
  return liste || !mitListe;
}

bool Y_KonstruktionsEntryZeitenManager::SetZeitenDaten(Y_ArtikelZeit& zeit, const Y_ExchangeItem* item,
                                                       Y_ErrorLog& log) {
  const Y_ExchangeItemSequence* liste = nullptr;
  if (!FindListe(item, liste)) return false;
  // Without a list the present times stay, whereas UpdateZeitenDaten removes the module's times
  // for the same answer.
  if (!liste) return true;
  const ListenForm form{.minutenKey = L"zeit", .platzKey = L"platznr", .ausTechnik = true, .lueckenErlaubt = false};
  Y_EinzelZeiten zeiten;
  if (!ReadListe(*liste, form, zeit, zeiten, log)) return false;
  Replace(zeit, std::move(zeiten));
  return true;
}

bool Y_KonstruktionsEntryZeitenManager::UpdateZeitenDaten(Y_ArtikelZeit& zeit, const Y_ExchangeItem* item,
                                                          Y_ErrorLog& log) {
  const Y_ExchangeItemSequence* liste = nullptr;
  if (!FindListe(item, liste)) return false;
  Y_EinzelZeiten zeiten = zeit.GetEinzelZeiten();
  // The module's old times go before its new ones are read, or they would stand there twice.
  std::erase_if(zeiten, std::mem_fn(&Y_EinzelZeit::IsAusTechnik));
  // A failure here does not stop the update: the times are still replaced, and the result is
  // returned at the end.
  const bool ok = RenewArbeitsplaetze(zeit, zeiten);
  const ListenForm form{.minutenKey = L"zeit", .platzKey = L"platznr", .ausTechnik = true, .lueckenErlaubt = true};
  if (liste && !ReadListe(*liste, form, zeit, zeiten, log)) return false;
  Replace(zeit, std::move(zeiten));
  return ok;
}
