/*
 * Turns the list of times in an answer into the working times of an entry, renews their workplace
 * data, and forms the times of a variant as a difference to its reference. The public operations
 * build a new list beside the old one and hand it over through Replace at the end, so an
 * unreadable answer leaves the times as they were. Times without the mark IsAusTechnik count as
 * typed, which decides what survives when a variant is copied.
 */
#include "lumo/production/YPosTabEntryZeitenManager.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "platform/appfw/YRequired.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YKidFactory.h"

namespace {
// Nothing: the workplace or its cost centre is unknown, see the error.
std::optional<Y_EinzelZeit> ZeitAmArbeitsplatz(int nummer, double minuten, const Y_ArtikelZeit& zeit, Y_Error& error) {
  const IVorgabeZeiten* platz = YGetVorgabeZeitenServer().GetVorgabeZeiten(nummer);
  if (!platz) {
    error.AddTailDetailErrKey(L"ERF_ERR_ARBEITSPLATZ_NOT_FOUND_KEY", {MakeString(nummer)});
    return {};
  }
  if (!platz->GetKostenStelle()) {
    error.AddTailDetailErrKey(L"LUMO_ERR_REF_KOSTENSTELLE_NULL_KEY");
    return {};
  }
  Y_EinzelZeit einzelZeit;
  einzelZeit.SetId(Y_KidFactory::GetNewKid());
  einzelZeit.SetVorgabeZeit(Y_ArbeitsZeit(minuten));
  einzelZeit.SetArbeitsPlatzId(platz->GetKid());
  einzelZeit.SetArbeitsPlatzNr(nummer);
  // An error met here does not drop the time: it is returned, and the caller logs the error.
  einzelZeit.AktualisiereArbeitsplatzDaten(zeit.UsesRuestZeiten(), zeit.GetRuestZeitMenge(), error);
  return einzelZeit;
}

// What somebody has typed for a variant itself. What was typed for its window is in its times twice, once negated.
Y_EinzelZeiten GetEigeneGetippte(const Y_EinzelZeiten& zeiten) {
  Y_EinzelZeiten eigene;
  for (const Y_EinzelZeit& zeit : zeiten) {
    if (zeit.IsAusTechnik()) continue;
    // Minutes, workplace and number of workers all have to match for a pair to cancel, and each
    // opposite takes out one time: 10, 10 and -10 leave a single 10.
    const auto gegenteil = std::ranges::find_if(eigene, [&](const Y_EinzelZeit& andere) {
      return andere.GetArbeitsPlatzId() == zeit.GetArbeitsPlatzId() &&
             andere.GetArbeiterAnzahl() == zeit.GetArbeiterAnzahl() &&
             andere.GetVorgabeZeit() == zeit.GetVorgabeZeit() * -1;
    });
    if (gegenteil == eigene.end()) eigene.AddTail(zeit);
    else eigene.erase(gegenteil);
  }
  return eigene;
}
}  // namespace

bool Y_PosTabEntryZeitenManager::SetZeitenDaten(Y_ArtikelZeit& zeit, const Y_ExchangeItem* item, Y_ErrorLog& log) {
  const Y_ExchangeItemClass* daten = YItemClass(item);
  const Y_ExchangeItemSequence* liste = daten ? YRequiredSequence(*daten, L"zeitenliste", &GetError()) : nullptr;
  const ListenForm form{
      .minutenKey = L"vorgabezeit", .platzKey = L"arbeitsplatz_key", .ausTechnik = false, .lueckenErlaubt = false};
  Y_EinzelZeiten zeiten;
  // What was read up to a failure is only in the local list and goes with it.
  if (!liste || !ReadListe(*liste, form, zeit, zeiten, log)) return false;
  Replace(zeit, std::move(zeiten));
  return true;
}

bool Y_PosTabEntryZeitenManager::UpdateZeitenDaten(Y_ArtikelZeit& zeit, const Y_ExchangeItem*, Y_ErrorLog&) {
  Y_EinzelZeiten zeiten = zeit.GetEinzelZeiten();
  const bool ok = RenewArbeitsplaetze(zeit, zeiten);
  // The list goes back after a failure too, so the times that could be renewed keep their new
  // data.
  Replace(zeit, std::move(zeiten));
  return ok;
}

bool Y_PosTabEntryZeitenManager::CopyZeitenDaten(Y_ArtikelZeit& zeit, IPosTabEntry* referenz, IPosTabEntry* variante,
                                                 Y_ErrorLog&) {
  if (!referenz || !variante) return false;
  const auto abzug = referenz->CreateZeitenBearbeiter(), zugang = variante->CreateZeitenBearbeiter();
  if (!abzug || !zugang) return YFail(GetError(), L"ERF_ERR_ZEITENBEARBEITER_CREATION_FAILED", *referenz);
  // A reference of 30 minutes and a variant of 45 at the same workplace stand here as -30 and 45,
  // which add up to 15.
  Y_EinzelZeiten zeiten = abzug->GetEinzelZeiten();
  for (Y_EinzelZeit& einzelZeit : zeiten) einzelZeit.SetVorgabeZeit(einzelZeit.GetVorgabeZeit() * -1);
  for (const Y_EinzelZeit& einzelZeit : zugang->GetEinzelZeiten()) zeiten.AddTail(einzelZeit);
  // Has to be read from the old times before Replace puts the new ones in their place. Times that
  // an earlier copy brought in as a pair cancel out here, so copying again does not pile them up.
  for (const Y_EinzelZeit& einzelZeit : GetEigeneGetippte(zeit.GetEinzelZeiten())) zeiten.AddTail(einzelZeit);
  Replace(zeit, std::move(zeiten));
  return true;
}

void Y_PosTabEntryZeitenManager::AddGetippte(Y_ArtikelZeit& fenster, const Y_ArtikelZeit& variante) {
  const Y_EinzelZeiten eigene = GetEigeneGetippte(variante.GetEinzelZeiten());
  if (eigene.IsEmpty()) return;
  Y_EinzelZeiten zeiten = fenster.GetEinzelZeiten();
  for (const Y_EinzelZeit& einzelZeit : eigene) zeiten.AddTail(einzelZeit);
  Replace(fenster, std::move(zeiten));
}

bool Y_PosTabEntryZeitenManager::ReadListe(const Y_ExchangeItemSequence& liste, const ListenForm& form,
                                           const Y_ArtikelZeit& zeit, Y_EinzelZeiten& gelesen, Y_ErrorLog& log) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  for (const auto& child : liste) {
    const Y_ExchangeItemClass* element = child->GetExchangeItemClass();
    // An element of the wrong kind ends the reading even where gaps are allowed.
    if (!element) return YFail(GetError(), L"YCORE_ERR_XITEM_KIND", {YExcerpt(child->GetName())});
    Y_Error error;
    double minuten = 0;
    int platz = 0;
    // The second value is read only when the first was there, so the error names the first one
    // missing.
    if (YReadRequired(*element, form.minutenKey, minuten, &error) &&
        YReadRequired(*element, form.platzKey, platz, &error)) {
      if (auto einzelZeit = ZeitAmArbeitsplatz(platz, minuten, zeit, error)) {
        einzelZeit->SetAusTechnik(form.ausTechnik);
        gelesen.AddTail(std::move(*einzelZeit));
      }
    } else if (!form.lueckenErlaubt) return YFail(GetError(), error);
    // Reached with the error of an unknown workplace too, and with that of a missing value where
    // gaps are allowed.
    log.AddError(error);
  }
  return answers.AreComplete(GetError());  // only a workplace that is gone may be missing: its work would cost nothing
}

bool Y_PosTabEntryZeitenManager::RenewArbeitsplaetze(const Y_ArtikelZeit& zeit, Y_EinzelZeiten& zeiten) {
  bool ok = true;
  // Put together with &=, since && would skip the workplaces after the first failure.
  for (Y_EinzelZeit& einzelZeit : zeiten)
    ok &= einzelZeit.AktualisiereArbeitsplatzDaten(zeit.UsesRuestZeiten(), zeit.GetRuestZeitMenge(), GetError());
  return ok;
}

void Y_PosTabEntryZeitenManager::Replace(Y_ArtikelZeit& zeit, Y_EinzelZeiten zeiten) {
  zeit.StartMultipleOperations();
  zeit.GetEinzelZeiten() = std::move(zeiten);
  zeit.EndMultipleOperations();
}
