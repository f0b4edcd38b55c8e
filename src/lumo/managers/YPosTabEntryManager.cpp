/*
 * Fills the choice lists of editing screens, takes over data that the technique module delivers,
 * and answers checks on entries. The lists are built from the values of an enumeration: a filter
 * drops what the entry or document does not offer, then some lists are sorted and get an extra
 * row, with && ending the chain at the first failure. The transfer moves items from one exchange
 * item to another, so the source is poorer afterwards. Only the walk over the parts list reports
 * through the object's own error; the other operations are static and hand failures back by
 * result, error or log.
 */
#include "lumo/managers/YPosTabEntryManager.h"

#include "lumo/managers/YBelegEinstellung.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryNummerAgent.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/YPosExtensionEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/YListItem.h"
#include "platform/screen/YResource.h"

using Self = Y_PosTabEntryManager;

// ---- Choices

namespace {
// The list is emptied before the values are fetched, so a failure leaves it empty rather than with
// its former rows. A filter that rejects every value still gives true and an empty list.
template <class Enum, class Filter>
bool Fill(Y_ListItemList& liste, Filter offered) {
  Y_String_Array keys;
  liste.RemoveAll();
  if (!Enum().GetEnumValues(keys)) return false;
  for (const Y_LStringW& key : keys)
    if (const Enum value(key); offered(value)) liste.AddTail(Y_ListItem({key, {}}, value.GetT()));
  return true;
}

bool Sort(Y_ListItemList& liste) {
  liste.SortByColumn(0);
  return true;
}

// Has to run after Sort, which would otherwise move this row away from the head of the list.
bool AddNichtVorbelegen(Y_ListItemList& liste) {
  liste.AddHead(Y_ListItem({Y_BelegEinstellung::NichtVorBelegen(), {}}, YTextOf(L"NICHT_VORBELEGEN")));
  return true;
}

bool FillFolgeZubPreisDarst(Y_ListItemList& liste, bool mitVerrechnet) {
  // The charged-in value is held back here, since it would otherwise appear a second time, under
  // its ordinary name, beside the row added below.
  if (!Fill<Y_AtZubehoerPreisDarst>(liste, [](const auto& darstellung) { return !darstellung.IstVerrechnet(); }))
    return false;
  if (mitVerrechnet)  // under a name that says into whose price it goes
    liste.AddTail(
        Y_ListItem({Y_AtZubehoerPreisDarst::Verrechnet().Get(), {}}, YTextOf(L"PREISDARST_VERRECHNET_IN_JUMBO")));
  return Sort(liste);
}
}  // namespace

bool Self::GetPreisBasisListe(Y_ListItemList& liste, const IPosTabEntry* entry) {
  if (!entry || !entry->GetPosTab()) return false;
  const bool einkauf = entry->GetPosTab()->IsStaticModeSet(Y_PosTab::BestellMode);
  // Both sides of the comparison must agree: in order mode only bases with a purchase price pass,
  // otherwise only those without. A null entry or table returns earlier and leaves the list as it
  // was.
  return Fill<Y_AtArtikelPreisBasis>(
      liste, [&](const auto& basis) { return entry->Supports(basis.Get()) && basis.IstArtikelEKPreis() == einkauf; });
}

bool Self::GetTextBasisListe(Y_ListItemList& liste, const IPosTabEntry* entry) {
  return entry && Fill<Y_AtTextBasis>(liste, [&](const auto& basis) { return entry->Supports(basis.Get()); });
}

bool Self::GetMengenBasisListe(Y_ListItemList& liste, const IPosTabEntry* entry) {
  // A basis of partial quantities needs more than the entry's support for it: the entry must also
  // allow its dimensions to be edited.
  return entry && Fill<Y_AtMengenBasis>(liste, [&](const auto& basis) {
           return entry->Supports(basis.Get()) && (!basis.IsTeilMengen() || entry->SupportsVermassungsEdit());
         });
}

bool Self::GetZubPreisDarstListe(Y_ListItemList& liste, const IZubehoerEntry*) {
  return Fill<Y_AtZubehoerPreisDarst>(liste, [](const auto&) { return true; }) && Sort(liste);
}

bool Self::GetPosExtensionPreisDarstListe(Y_ListItemList& liste, const IPosExtensionEntry*) {
  return GetZubPreisDarstListe(liste);
}

bool Self::GetFolgeZubPreisDarstListe(Y_ListItemList& liste) { return FillFolgeZubPreisDarst(liste, true); }

bool Self::GetFolgeZubPreisDarstListe(Y_ListItemList& liste, const IFolgeZubehoerEntry* entry) {
  if (!entry) return false;
  // Cleared before the owner is looked up, so an entry without an owner gives false and an empty
  // list, while a null entry leaves the old rows. A suppressed or hidden owner offers no charging
  // into its price.
  liste.RemoveAll();
  const IPosTabEntry* owner = entry->GetOwner();
  return owner && FillFolgeZubPreisDarst(liste, !owner->IsUnterdrueckt() && !owner->IsVerborgen());
}

bool Self::GetBelegEinstellungsZubehoerPreisDarstListe(Y_ListItemList& liste) {
  return GetZubPreisDarstListe(liste) && AddNichtVorbelegen(liste);
}

bool Self::GetBelegEinstellungsZuschlagPreisDarstListe(Y_ListItemList& liste) {
  return GetPosExtensionPreisDarstListe(liste) && AddNichtVorbelegen(liste);
}

// Add-ons, articles, constructions and accessories all support every price basis.
bool Self::GetBelegEinstellungsAnbauPreisBasisListe(Y_ListItemList& liste) {
  return Fill<Y_AtArtikelPreisBasis>(liste, [](const auto& basis) { return !basis.IstArtikelEKPreis(); }) &&
         Sort(liste);
}

bool Self::GetBelegEinstellungsArtikelPreisBasisListe(Y_ListItemList& liste) {
  return GetBelegEinstellungsAnbauPreisBasisListe(liste) && AddNichtVorbelegen(liste);
}

bool Self::GetBelegEinstellungsKonstruktionsPreisBasisListe(Y_ListItemList& liste) {
  return GetBelegEinstellungsArtikelPreisBasisListe(liste);
}

bool Self::GetBelegEinstellungsZubehoerPreisBasisListe(Y_ListItemList& liste) {
  return GetBelegEinstellungsArtikelPreisBasisListe(liste);
}

// ---- Data of the technique module

bool Self::MergeTechnikArtikelServiceData(Y_ExchangeItem* target, Y_ExchangeItem* source, Y_Error& error) {
  // The kind of evaluation is read before anything moves, because the first move takes that very
  // item out of the source and the choice of price keys depends on it.
  Y_ExchangeItemClass *to = YItemClass(target), *from = YItemClass(source);
  Y_TechnikAuswertArt art;
  if (!to || !from || !Y_YappfwModulHelper::CheckXKeyPresence({L"technikauswertart"}, from, error) ||
      !art.FromExchangeItem(from->GetItem(L"technikauswertart")))
    return false;
  // Stops at the first key that fails and does not put back what has moved. If lpreis is there but
  // ekpreis is missing, lpreis is already in the target, the error names ekpreis, and vkpreis
  // stays in the source. An absent optional key counts as success.
  const auto move = [&](const Y_String_Array& keys, bool required = true) {
    return std::ranges::all_of(keys, [&](const Y_LStringW& key) {
      if (auto item = from->ExtractItemAlive(key)) return to->SetItem(std::move(item));
      if (required) error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {key});
      return !required;
    });
  };
  const auto movePreise = [&] {
    if (art.IsMatUndZeitenAuswertung()) return move({L"mk_summenliste"});
    if (art.IsPreisAusEinzelPreisAuswertung()) return move({L"lpreis", L"ekpreis", L"vkpreis"});
    return move({L"l_preis", L"ek_preis", L"vk_preis", L"fixkostensatz", L"varkostensatz", L"gewinnsatz", L"sk_rech",
                 L"preisreport"});
  };
  // The optional keys come last, so they stay in the source when a required one is missing.
  return move({L"technikauswertart", L"technikdaten", L"technikposstatus", L"kurzbez", L"gewicht",
               L"with_materialliste", L"with_konstruktionsfehler"}) &&
         movePreise() &&
         move({L"picture", L"bestellcode", L"konstruktionslog", L"materialliste", L"bermodibin", L"anzahl", L"breite",
               L"hoehe", L"tiefe", L"artikel_nr", L"service_obj"},
              false);
}

bool Self::ReadKonstruktionsLog(const Y_ExchangeItem* data, Y_ErrorLog& log,
                                const std::function<void(const Y_ErrorLog&)>& take) {
  const Y_ExchangeItemClass* daten = YItemClass(data);
  if (!daten) return false;
  // Collected apart from the caller's log, so the result depends on this reading alone and not on
  // errors the log already held. Construction errors that were read properly do not make it false;
  // a missing flag or an unreadable log does.
  Y_Error error;
  Y_ErrorLog fehler;
  if (bool mitFehlern = false; YReadRequired(*daten, L"with_konstruktionsfehler", mitFehlern, &error)) {
    const Y_ExchangeItem* item = daten->GetItem(L"konstruktionslog");
    if (mitFehlern && !item) error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XITEM", {L"konstruktionslog"});
    else if (mitFehlern && !fehler.FromExchangeItem(item))
      error.AddTailErrKey(L"STD_ERROR", {L"Y_ErrorLog - FromExchangeItem failed!"});
    // Must come before the errors are moved on below. It is also called when the announced log is
    // missing, so being called does not mean that the reading succeeded.
    take(fehler);
  }
  fehler.MoveToErrorLog(log);
  log.AddError(error);
  return error.IsEmpty();
}

bool Self::WalkStueckliste(Y_ExchangeItem* data, const std::function<void(Y_ExchangeItemClass&)>& add) {
  if (!YItemClass(data)) return false;
  // Data without a parts list count as success, with no call of add. When an element is no class
  // item, the elements before it have already been handed to add, and the caller has to deal with
  // those entries.
  Y_ExchangeItemSequence* liste = YItemClass(data)->GetItemSequence(L"stueckliste");
  for (int i = 0; liste && i < liste->GetCount(); ++i) {
    Y_ExchangeItemClass* element = liste->GetItemClassByIdx(i);
    if (!element) return YFail(m_error, L"YAPPFW_ERR_MISSING_XITEM", {L"stueckliste"});
    add(*element);
  }
  return true;
}

// ---- Checks

bool Self::ValidateAlternativenZuordnung(const Y_PosTabEntryArt* art) {
  Y_LStringW kurzBez;
  return art && art->GetAlternativenKurzBez(art->GetAlternativBeschreibungKey(), kurzBez);
}

bool Self::ValidateAuswertBasis(const IAuswerteBasis* basis, Y_Error& error) {
  // A null basis breaks no rule here and leaves the error untouched.
  return basis && !basis->CheckAuswerteBasis(error);
}

bool Self::ValidateKalkPreisBasis(const IPosTabEntry* entry) {
  return entry && entry->DependsOnKalkSchema() && !entry->HasKalkulationsSchema();
}

bool Self::ValidateMassOutOfRange(const Y_ArtikelMenge& menge) { return menge.IsMassOutOfRange(); }

bool Self::ValidatePosNbrLength(const Y_PosNummer& nummer, const Y_AtVKBelegArt& belegArt) {
  // Measures the formatted number, and a length equal to the limit is still allowed: with a limit
  // of 10, ten characters give false and eleven give true.
  return nummer.ToString().Length() > Y_PosTabEntryNummerAgent::GetMaxLength(belegArt);
}
