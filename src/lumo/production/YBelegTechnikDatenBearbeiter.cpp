/*
 * Has a module change the technical data of an entry and takes the answer over. Constructions go
 * through the shared ProcessKonstruktion; an attachment gets its request built here, and its
 * answer is applied in a callback handed to TakeOver.
 */
#include "lumo/production/YBelegTechnikDatenBearbeiter.h"

#include "lumo/prices/YVereinbarung.h"
#include "lumo/production/YTechnikAnfrage.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
constexpr Y_LStringW s_service = L"$change_technikdaten", s_skriptKey = L"change_skript";
}

bool Y_BelegTechnikDatenBearbeiter::VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) {
  return ProcessKonstruktion(entry, s_service, s_skriptKey);
}

bool Y_BelegTechnikDatenBearbeiter::VisitAnbauEntry(Y_AnbauEntry* entry) {
  if (!entry) return false;
  Y_ExchangeItemClass anfrage(L"service_data");
  const Y_TechnikAnfrage werte(anfrage, *entry);
  werte.ServiceObj().Id().Modul().Nr().Skript(s_skriptKey, m_skript).Grunddaten().Technikdaten();
  werte.PreisBasis().PreisTabelle().PreisTabellenFormel().Datengeber().AuswertArt().ServiceDaten();
  const auto antwort = AskModule(*entry, s_service, anfrage);
  // A missing answer and one that says false end alike, before TakeOver is reached.
  if (!antwort || Y_YtradeModulHelper::IsServiceResultFalse(antwort.get())) return false;
  // Both lambdas capture by reference, so they must run before this method returns; antwort is
  // freed then.
  return TakeOver(*entry, *antwort, [&](Y_ErrorLog& log) {
    constexpr bool neueTexte = true;
    return YKeepVereinbarung(entry->GetDaten().m_artikelPreis, [&] {
      return entry->UpdateKonstruktionsDaten(Y_KonstruktivTeil::NachAenderung, neueTexte, antwort.get(), log);
    });
  });
}
