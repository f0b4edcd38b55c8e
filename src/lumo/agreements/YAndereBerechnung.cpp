/*
 * Compares documents whose goods meet in one document, and tells the user through the active error
 * handler where their terms differ; the documents stay as they are. YCheckAndereBerechnung chooses
 * the pairs among the sources, while YCheckEigeneBerechnung sets the document itself against one
 * source. Both end in GetVerschiedenes, which collects the names of the differing terms, and a
 * pair gets one hint for all of them. YCheckKurs and YCheckSaetze each look at a single term, give
 * their own hint and return whether there was a difference.
 */
#include "lumo/agreements/YAndereBerechnung.h"

#include <algorithm>

#include "lumo/agreements/YGeltungsbereich.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YMakeString.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YWaehrung.h"

namespace {
// Is what the one has taxed taxed at the same rate in the other?
bool HatGleicheSaetze(const IBeleg& a, const IBeleg& b) {
  const Y_MwstSettings &hier = a.GetMwstSettings(), &dort = b.GetMwstSettings();
  // Looks one way only: the VAT lines come from the totals of the first document, the other one
  // contributes just its settings.
  return std::ranges::all_of(*a.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
    const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    Y_Prozent satz, satzDort;
    // A line with no amount cannot differ. Otherwise both settings must give the same result and
    // the same rate for the key: 19 here and 16 there is a difference, even if the other document
    // has no such line yet.
    return !mwst || mwst->GetAusgangsBetrag(Y_LumoAnsicht::Mandant()).IsZero() ||
           (hier.GetBerechnetenMwstProzent(satz, mwst->GetIdMwstKey()) ==
                dort.GetBerechnetenMwstProzent(satzDort, mwst->GetIdMwstKey()) &&
            satz == satzDort);
  });
}

// Falls back to the main address, so a document without a delivery address matches one that names
// the same place explicitly.
const Y_Anschrift& GetBaustelle(const IBeleg& beleg) {
  return beleg.GetLieferAnschrift().IsEmpty() ? beleg.GetAnschrift() : beleg.GetLieferAnschrift();
}

// What a document for both has only once. A delivery note charges nothing, but the driver goes to one place.
Y_String_Array GetVerschiedenes(const IBeleg& a, const IBeleg& b, const IBeleg& beleg) {
  Y_String_Array namen;
  if (a.GetGpId() != b.GetGpId()) namen.AddTail(YTextOf(L"PARTYSVC"));
  // Only customer and place count here, so the amounts of the two are not looked at.
  if (beleg.IsLieferschein()) {
    if (!(GetBaustelle(a) == GetBaustelle(b))) namen.AddTail(YTextOf(L"BELEGKOMPONENTE_LIEFERANSCHRIFT"));
    return namen;
  }
  if (!YHatGleicheMwst(a, b)) namen.AddTail(YTextOf(L"Y_MwstSummenEntry"));
  if (!a.GetGpWaehrung().IsEqualTo(b.GetGpWaehrung())) namen.AddTail(YTextOf(L"LUMO_UMRECHNUNGSKURS"));
  // Just the highest rate is compared: 2 percent within 10 days and 2 percent within 14 days count
  // as equal.
  if (beleg.SupportsBelegZahlungsBedingungen() &&
      a.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz() != b.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz())
    namen.AddTail(YTextOf(L"REPORT_SKONTO"));
  return namen;
}

// Adds nothing for a pair without differences, so a caller can collect several pairs in one
// Y_Error.
void AddVerschiedenes(Y_Error& hinweis, const IBeleg& a, const IBeleg& b, const IBeleg& beleg) {
  const Y_String_Array verschiedenes = GetVerschiedenes(a, b, beleg);
  if (!verschiedenes.IsEmpty())
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_BERECHNUNG",
                          {a.GetBelegNummer(), b.GetBelegNummer(), TokenListToString(verschiedenes, L", ")});
}
}  // namespace

// Each is compared with the first one: where others differ from that, the user has heard of it.
void YCheckAndereBerechnung(const IBeleg& beleg, const Y_Kid_Set& bekannte) {
  // If there are no sources, all_of below is true of the empty set, and the check ends there.
  const Y_Kid_Set kids = YGetQuellen(beleg);
  if (!(beleg.SupportsBelegSummen() || beleg.IsLieferschein()) || beleg.IsTransferBeleg() || !beleg.GetVorgang() ||
      std::ranges::all_of(kids, [&](const Y_ID& kid) { return bekannte.Contains(kid); }))
    return;
  std::vector<const IBeleg*> quellen, neue;
  // Sources that the process does not find, or that have no totals, are passed over, since there
  // would be nothing to compare.
  for (const Y_ID& kid : kids)
    if (const IBeleg* const quelle = beleg.GetVorgang()->GetBeleg(kid); quelle && quelle->SupportsBelegSummen())
      (bekannte.Contains(kid) ? quellen : neue).push_back(quelle);
  Y_Error hinweis;
  // With A known and B and C new, all of one kind, the pairs are A with B and A with C, but not B
  // with C. With none known, B passes without a hint and C is compared with B, which is why each
  // new one joins the list after its turn.
  for (const IBeleg* neuer : neue) {
    const auto erster =
        std::ranges::find_if(quellen, [&](const IBeleg* quelle) { return YSindVonEinerArt(*quelle, *neuer); });
    if (erster != quellen.end()) AddVerschiedenes(hinweis, **erster, *neuer, beleg);
    quellen.push_back(neuer);
  }
  YGetActiveErrorHandler().HandleHints(hinweis);
}

// The document stands on both sides here: as one of the pair, and as the one whose kind decides
// which terms matter.
void YCheckEigeneBerechnung(const IBeleg& beleg, const IBeleg& quelle) {
  if (beleg.SupportsBelegSummen() && quelle.SupportsBelegSummen() && !beleg.IsTransferBeleg() &&
      !quelle.IsTransferBeleg() && YGetQuellen(beleg).Contains(quelle.GetKid()))
    YCheckVerschiedenes(beleg, quelle, beleg);
}

// Has no conditions of its own. Unless the third document is a delivery note, the totals of both
// others are read, so the caller must pass documents that have them.
void YCheckVerschiedenes(const IBeleg& a, const IBeleg& b, const IBeleg& beleg) {
  Y_Error hinweis;
  AddVerschiedenes(hinweis, a, b, beleg);
  YGetActiveErrorHandler().HandleHints(hinweis);
}

// Both directions are needed, since each covers only what its first document has taxed: a 7
// percent line found only in the second one would escape the first call.
bool YHatGleicheMwst(const IBeleg& a, const IBeleg& b) {
  return a.GetMwstSettings().IsDoppelBerechnungAktiv() == b.GetMwstSettings().IsDoppelBerechnungAktiv() &&
         HatGleicheSaetze(a, b) && HatGleicheSaetze(b, a);
}

// A customer who has got another currency since has no rate to choose.
bool YCheckKurs(const IBeleg& beleg, const IBeleg& voriger, const IBeleg& quelle) {
  const Y_Waehrung &hier = beleg.GetGpWaehrung(), &dort = quelle.GetGpWaehrung();
  // The same money that is still not equal, such as dollars at 1.08 and at 1.10. Dollars and
  // pounds give false and no hint here.
  const bool istAnders = YIsSameMoney(&hier, &dort) && !hier.IsEqualTo(dort);
  if (istAnders)
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERER_KURS", {voriger.GetBelegNummer(), quelle.GetBelegNummer()});
  return istAnders;
}

// A second rate that comes late is due of all.
bool YCheckSaetze(const IBeleg& rechnung, std::initializer_list<const IBeleg*> fruehere) {
  // Only what the earlier ones have taxed is checked; a key that the invoice alone uses makes no
  // difference. The search stops at the first that differs, so there is one hint at most, and an
  // empty list gives false.
  const auto anderer =
      std::ranges::find_if(fruehere, [&](const IBeleg* beleg) { return !HatGleicheSaetze(*beleg, rechnung); });
  if (anderer != fruehere.end())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERE_MWST",
                                        {rechnung.GetBelegNummer(), (*anderer)->GetBelegNummer()});
  return anderer != fruehere.end();
}
