/*
 * Ties a down payment or invoice to the document before it in the chain of an order, and turns
 * what earlier links asked for into deduction lines. FolgeAuf sets the predecessor and settles
 * currency and rate. CreateAbzuege copies the deductions that the predecessor already made and has
 * CreateAbzugsZeilen add a line for each VAT key of the predecessor itself, in both views. The
 * lines gather in a list first; AppendAbzuege enters them into the totals and recomputes sums and
 * payment.
 */
#include "lumo/documents/YKettenBeleg.h"

#include "lumo/documents/YShortBelegListe.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/process/YIntakt.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"

bool Y_KettenBeleg::HasVorgaengerAbschlagsZahlung() const {
  const auto vorgaenger = GetShortVorgaengerBelegRef();
  return vorgaenger && vorgaenger->GetBelegArt().IstAbZahlung();
}

bool Y_KettenBeleg::HasVorgaengerTeilRechnung() const {
  const auto vorgaenger = GetShortVorgaengerBelegRef();
  return vorgaenger && vorgaenger->GetBelegArt().IstTeilRechnung();
}

bool Y_KettenBeleg::DeductsAbschlaege() const {
  // Lines in the totals count as well, since a down payment further back can be deducted when the
  // direct predecessor is something else.
  return HasVorgaengerAbschlagsZahlung() ||
         std::ranges::any_of(*GetSummenDaten(), &ISumTabEntry::IsAbschlagZahlungsEntry);
}

bool Y_KettenBeleg::GetVorgaengerAbschlagsZahlungsIds(Y_Kid_Array& belege) const {
  return GetVorgaengerIds(Y_AtVKBelegArt::AbZahlung(), belege);
}
bool Y_KettenBeleg::GetVorgaengerTeilRechnungsIds(Y_Kid_Array& belege) const {
  return GetVorgaengerIds(Y_AtVKBelegArt::TeilRechnung(), belege);
}
bool Y_KettenBeleg::GetVorgaengerIds(const Y_AtVKBelegArt& art, Y_Kid_Array& belege) const {
  // Appends to what the caller's array already holds. Finding no link is a success too.
  for (const IBeleg* glied : YGetGliederVor(*this, art)) belege.AddTail(glied->GetKid());
  return true;
}

std::vector<const Y_AbschlagZahlungsEntry*> Y_KettenBeleg::GetAnderswoAbgezogeneAbschlaege() const {
  std::vector<IBeleg*> glieder = YGetGliederVor(*this, Y_AtVKBelegArt::TeilRechnung());
  // Deductions of earlier partial invoices are covered by the line above. A partial invoice also
  // looks ahead, at the invoices of the same order that have it in their own chain. The pointers
  // returned belong to the totals of those documents and last no longer than their lines.
  if (IsTeilRechnung() && GetVorgang())
    for (IBeleg* const rechnung : YGetKettenRechnungen(*GetVorgang(), GetReferenzBelegId().ToKid()))
      if (YContains(YGetGliederVor(*rechnung, Y_AtVKBelegArt::TeilRechnung()), GetKid(), &IBeleg::GetKid))
        glieder.push_back(rechnung);
  std::vector<const Y_AbschlagZahlungsEntry*> abzuege;
  for (const IBeleg* glied : glieder)
    for (const ISumTabEntry* zeile : *glied->GetSummenDaten())
      if (const auto* const abzug = zeile->GetAbschlagZahlungsEntry()) abzuege.push_back(abzug);
  return abzuege;
}

bool Y_KettenBeleg::FolgeAuf(const IBeleg* vorgaenger) {
  if (!vorgaenger) return YReportError(L"LUMO_ERR_VORGAENGERBELEG_NULL_KEY");
  // Behind the final invoice there is none to follow but what that has deducted: it would be paid back.
  if (Y_Kid_Set folgende;
      YIsInEinerKette(*vorgaenger) && vorgaenger->GetUebNachfolgerBelegeIds(folgende) && !folgende.IsEmpty()) {
    const auto letzte = FindShortBeleg(X_Id(folgende[0]));
    return YReportError(L"ERF_ERR_RECHNUNG_NACH_SCHLUSSRECHNUNG", {letzte ? letzte->GetBelegNummer() : Y_LStringW()});
  }
  // Predecessor and id list are set before the currency is settled, so they remain even when this
  // returns false.
  m_vorgaengerId = vorgaenger->GetKid();
  AddVorgaengerId(m_vorgaengerId);
  // A link deducts what those before it have asked for: it can only do so in their currency and at their rate. A down
  // payment asks for a part of the order's amounts; the first invoice has a rate of its own.
  const bool gleicherKurs = IsAbschlagsZahlung() || YIsInEinerKette(*vorgaenger);
  // The first invoice on an order in the same currency keeps its own rate and stops at the left
  // side. A down payment, or an invoice behind another link, always goes through StayInWaehrung.
  return (!gleicherKurs && YIsSameMoney(&m_gpWaehrung, &vorgaenger->GetGpWaehrung())) || StayInWaehrung(*vorgaenger);
}

// ---- Storage and exchange

void Y_KettenBeleg::KettenFields(Y_Fields& f, bool alsKid) {
  // The order of the two ids is part of the stored format. alsKid is meant for loading: the local
  // kid starts empty and overwrites the member, and an invalid one becomes an empty id.
  for (X_Id* id : {&m_referenzId, &m_vorgaengerId}) {
    if (!alsKid) {
      f({}, *id);
      continue;
    }
    Y_ID kid;
    f({}, kid);
    *id = kid.IsValid() ? X_Id(kid) : X_Id();
  }
}

void Y_KettenBeleg::WriteKette(Y_ExchangeItemClass& item) const {
  WriteReferenz(item, L"ref", m_referenzId);
  WriteReferenz(item, L"vorgaenger", m_vorgaengerId);
}

bool Y_KettenBeleg::ReadKette(const Y_ExchangeItemClass& item) {
  using Art = Y_AtVKBelegArt;
  if (!ReadReferenz(item, {Art::Auftrag(), Art::HauptAuftrag()}, true)) return false;
  X_Id vorgaenger;
  // A down payment can follow an order or another down payment, but not a partial invoice; the
  // other links can follow that too.
  const bool gelesen =
      IsAbschlagsZahlung()
          ? ReadReferenz(item, L"vorgaenger", {Art::AbZahlung(), Art::Auftrag(), Art::HauptAuftrag()}, vorgaenger)
          : ReadReferenz(item, L"vorgaenger",
                         {Art::TeilRechnung(), Art::AbZahlung(), Art::Auftrag(), Art::HauptAuftrag()}, vorgaenger);
  // An item that names no predecessor leaves the present one in place.
  if (!vorgaenger.IsNull()) m_vorgaengerId = vorgaenger;
  return gelesen;
}

// ---- Deductions

Y_JeAnsicht<Y_KettenBeleg::Abzug> Y_KettenBeleg::GetAbzug(const Y_SumTabSummenErsteller& summen) {
  return YJeAnsicht([&](Y_LumoAnsicht ansicht) {
    return Abzug{summen.GetNettoBetraegeJeMwst(ansicht), summen.GetDienstleistungsNettoBetraegeJeMwst(ansicht)};
  });
}

// What an invoice deducts itself leaves odd cents under equal keys, and each link would hand on more of them.
Y_NettoSummenListe Y_KettenBeleg::GetJeMwstKey(const Y_NettoSummenListe& summen, const Y_ID& mwstKey) {
  Y_NettoSummenListe einzelne, netto;
  summen.GetMwstFaehigeNettoSummen(mwstKey, false, einzelne);
  netto.AddCondensed(einzelne);
  return netto;
}

bool Y_KettenBeleg::IsOhneBetrag(const Y_JeAnsicht<Abzug>& abzug, const Y_JeAnsicht<Y_Currency>& brutto) {
  return std::ranges::all_of(y_beideAnsichten, [&](Y_LumoAnsicht ansicht) {
    // The gross alone would not do: 100 under one key and -100 under another can cancel out, yet
    // both must be deducted. So each net sum has to be zero as well, in both views.
    return brutto[ansicht].IsZero() &&
           std::ranges::all_of(abzug[ansicht].Netto,
                               [](const Y_NettoSummenListEntry& summe) { return summe.NettoSumme.IsZero(); });
  });
}

void Y_KettenBeleg::SetAbzugsText(ISumTabEntry& zeile,
                                  const std::function<bool(Y_MultiLanguageRTFText& text, Y_Error& error)>& erstelle) {
  Y_MultiLanguageRTFText text;
  // A text that cannot be made costs a hint, not the deduction.
  if (Y_Error gruende; !erstelle(text, gruende))
    YGetActiveErrorHandler().HandleHint(L"ERF_ERR_DRUTXT_SUMABZENTRY", {}, gruende);
  zeile.SetMultiLanguageDruckTxt(text);
}

bool Y_KettenBeleg::AppendAbzuege(Y_SumTabEntryListe& zeilen) {
  // An empty list still leads to new sums, while a failed append skips them.
  return (zeilen.IsEmpty() || GetSummenDaten()->AppendAbschlagZahlungsEntry(zeilen)) && AktualisiereSummenUndZahlung();
}

// No document is deducted twice: its lines may have come with the totals of the predecessor.
bool Y_KettenBeleg::CreateAbzuege(Y_SumTab& tabelle, const IBeleg& vorgaenger, const Y_ZeilenText& zeilenText,
                                  const Y_Kid_Set& anderswoAbgezogene, Y_SumTabEntryListe& zeilen) {
  if (!YIsIntakt(vorgaenger)) return false;
  const Y_Kid_Set abgezogene = tabelle.GetAbgezogene();
  const auto isAbgezogen = [&](const Y_ID& beleg) {
    return abgezogene.Contains(beleg) || anderswoAbgezogene.Contains(beleg);
  };
  // A link passes its own deductions on. If the second down payment has deducted the first, an
  // invoice after it gets a copy of the line for the first and new lines for the second. What this
  // table or another invoice has deducted already is left out.
  for (const ISumTabEntry* zeile : *vorgaenger.GetSummenDaten())
    if (const auto* abzug = zeile->GetAbschlagZahlungsEntry(); abzug && !isAbgezogen(abzug->GetBelegId()))
      zeilen.AddTail(zeile->CreateCopy(&tabelle));
  return isAbgezogen(vorgaenger.GetKid()) || CreateAbzugsZeilen(tabelle, vorgaenger, zeilenText, zeilen);
}

// What it charged, allowed or held back after VAT contains VAT as well.
void Y_KettenBeleg::AddNachMwst(const ISumTabEntry& zeile, Y_LumoAnsicht ansicht, Abzug& abzug) {
  const auto addiere = [](Y_NettoSummenListe& summen, const Y_NettoSummenListe& weitere) {
    // Each entry is taken by value, so that Negate leaves the predecessor's sums alone. A charge
    // of 100 followed by a credit of -20 under the same key ends as one entry of 80.
    for (Y_NettoSummenListEntry summe : weitere) {
      if (summe.NettoSumme > Y_Currency()) {
        summen.AddCondensed(summe);
        continue;
      }
      summe.Negate();  // added as it is, a credit would stand beside the charges of its key
      summen.SubtractCondensed(summe);
    }
  };
  if (const auto* einbehalt = zeile.GetGewaehrleistungsEinbEntry()) {
    addiere(abzug.Netto, einbehalt->GetNettoSummen(ansicht));
    addiere(abzug.Dienste, einbehalt->GetDienstleistungsNettoSummen(ansicht));
  } else if (const auto* betrag = zeile.GetZuAbschlagNachMwstEntry()) {
    Y_NettoSummenListe netto;
    netto.AddTail({.NettoSumme = betrag->GetZuschlagBetragNetto(ansicht),
                   .SkontoFaehig = betrag->IsSkontoFaehig(),
                   .IdMwst = betrag->GetMwstId(),
                   .IdMwst2 = betrag->GetMwst2Id()});
    addiere(abzug.Netto, netto);
    if (betrag->IsDienstleistung()) addiere(abzug.Dienste, netto);
  }
}

// Together they are what it asked for, to the cent: in all, open to cash discount, and for services.
void Y_KettenBeleg::AdjustBruttoSummen(Y_LumoAnsicht ansicht, const Y_SummenJeMwstListe& gefordert,
                                       Y_SummenJeMwstListe& teile) const {
  using Summe = Y_SummeJeMwstEntry;
  for (const auto& [betrag, alles] :
       {std::pair(&Summe::BruttoSumme, gefordert.GetBruttoSumme()),
        std::pair(&Summe::SkontofaehigeBruttoSumme, gefordert.GetSkontofaehigeBruttoSumme()),
        std::pair(&Summe::DienstleistungsAnteilBruttoSumme, gefordert.GetDienstleistungsAnteilBruttoSumme())}) {
    // Rounding each key by itself can miss the total: parts of 33.33 and 66.66 against 100.00 lack
    // a cent, which the controller puts on one of them. If it cannot, the last part takes the
    // whole difference, so the list must not be empty.
    Y_ZielwertController brutto(&GetWaehrung(ansicht));
    for (const Summe& teil : teile) brutto.AddTail(teil.*betrag);
    if (!brutto.KorrigiereRundungsDifferenz(alles)) brutto.back() += alles - brutto.GetSumme();
    for (std::size_t i = 0; i < teile.size(); ++i) teile[i].*betrag = brutto[i];
  }
}

// What it asks for may have been paid with the one before it. The books have it all the same.
static bool FordertEigenes(const IBeleg& abschlag) {
  // Compares gross sums in one view: 800 after a down payment of 500 counts as its own demand, 500
  // after 500 does not. Without a down payment before it the answer is false.
  const IBeleg* const davor = abschlag.GetVorgaengerBeleg();
  const auto getBrutto = [](const IBeleg& beleg) { return beleg.GetBelegBruttoSumme(Y_LumoAnsicht::Mandant()); };
  return davor && davor->IsAbschlagsZahlung() && getBrutto(abschlag) != getBrutto(*davor);
}

bool Y_KettenBeleg::CreateAbzugsZeilen(Y_SumTab& tabelle, const IBeleg& vorgaenger, const Y_ZeilenText& zeilenText,
                                       Y_SumTabEntryListe& zeilen) {
  Y_SumTabSummenErsteller summen(Y_SumTabSummenErsteller::MitDienstleistung);
  if (!summen.DoWork(vorgaenger.GetSummenDaten())) return YReportError(summen.GetError());
  Y_JeAnsicht<Abzug> abzug = GetAbzug(summen);
  // What stands after VAT is added before the keys are collected, so that a key found just there
  // gets a line too.
  for (const ISumTabEntry* zeile : *vorgaenger.GetSummenDaten())
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) AddNachMwst(*zeile, ansicht, abzug[ansicht]);
  Y_Kid_Set keys;
  abzug.Mandant.Netto.GetContainedMwstKeys(keys);

  const auto gefordert = YJeAnsicht([&](Y_LumoAnsicht a) { return summen.GetZuZahlendeBetraegeJeMwst(a); });
  // Nothing to deduct is a success without lines, unless the down payment differs from the one
  // before it.
  if (IsOhneBetrag(abzug, YJeAnsicht([&](Y_LumoAnsicht a) { return gefordert[a].GetBruttoSumme(); })) &&
      !FordertEigenes(vorgaenger))
    return true;
  std::vector<Y_AbschlagZahlungsEntry*> neue;
  Y_JeAnsicht<Y_SummenJeMwstListe> teile;
  for (const Y_ID& key : keys) {
    auto zeile = Y_SumTabEntryFactory::CreateAbschlagZahlungsEntry(&tabelle);
    zeile->SetMwst(key);
    FillAbzug(*zeile, vorgaenger, abzug, key);
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      const Y_SummeJeMwstEntry* const summe = gefordert[ansicht].Find(key, false);
      // As it was asked for, with a cent that was rounded there; else, and with a second VAT, by the rates
      const bool allein = summe && summe->NettoSumme == zeile->GetRechnungsBetragNetto(ansicht) &&
                          std::ranges::none_of(gefordert[ansicht], &Y_SummeJeMwstEntry::Doppel);
      teile[ansicht].AddTail(allein ? *summe : zeile->GetSumme(ansicht, true));
    }
    SetAbzugsText(*zeile,
                  [&](Y_MultiLanguageRTFText& text, Y_Error& error) { return zeilenText(*zeile, key, text, error); });
    // The pointer is noted before the move, after which the list owns the line and zeile is empty.
    neue.push_back(zeile.get());
    zeilen.AddTail(std::move(zeile));
  }

  if (neue.empty()) return true;
  neue.front()->SetGefordert(gefordert);
  // Rounding can be settled once all keys have their part. Parts and lines were added in the same
  // order, so index i means the same key in both.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) AdjustBruttoSummen(ansicht, gefordert[ansicht], teile[ansicht]);
  for (std::size_t i = 0; i < neue.size(); ++i) neue[i]->SetGeforderteSumme({teile.Gp[i], teile.Mandant[i]});
  return true;
}
