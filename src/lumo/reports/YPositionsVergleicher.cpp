/*
 * Compares a position with a second one of the same class and keeps one record for each component:
 * price, dimensions, technical data, notes, instructions and accessories. DoWork prepares currency
 * and formats, remembers the second position and visits the first, and VisitEntry then calls the
 * comparisons in a fixed order. Each takes its display text from the first position only, decides
 * on equality separately and hands both to Add.
 */
#include "lumo/reports/YPositionsVergleicher.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtPositionsKomponente.h"
#include "platform/trade/YEinheitId.h"

namespace {
using Komponente = Y_AtPositionsKomponente;

// Compares by place, so the same elements in another order are unequal. Two empty lists are equal,
// but a missing list is never equal, not even to another missing one.
template <class Liste, class Gleich>
bool PaarweiseGleich(const Liste* a, const Liste* b, Gleich gleich) {
  if (!a || !b || a->Anzahl() != b->Anzahl()) return false;
  for (int index = 0; index < a->Anzahl(); ++index)
    if (!gleich(*a->pElement(index), *b->pElement(index))) return false;
  return true;
}

// Prices and technical data of an accessory play no part here.
bool GleicherArtikel(const IPosTabEntry& a, const IPosTabEntry& b) {
  return a.GetArtikelNr() == b.GetArtikelNr() && a.GetKurzBez() == b.GetKurzBez() && a.GetMenge() == b.GetMenge() &&
         a.GetStueck() == b.GetStueck();
}
}  // namespace

const Y_VergleichsEntry* Y_PositionsVergleichsDaten::Find(const Y_LStringW& key) const {
  return pFind([&](const Y_VergleichsEntry& entry) { return entry.strKey.CompareNoCase(key) == 0; }, true);
}

// Both positions, the table of the first one and its currency are required.
bool Y_PositionsVergleicher::DoWork(IPositionEntry* position, IPositionEntry* vglPosition) {
  const Y_PosTab* posTab = position ? position->GetPosTab() : nullptr;
  if (!posTab || !vglPosition || !posTab->GetMandantenWaehrung()) return false;
  // Currency and formats must be set before the visit, because the display texts are made during
  // it.
  InitWaehrung(posTab->GetMandantenWaehrung());
  if (!InitFormatServer(posTab->GetMandantenRegschema(), posTab->GetMandantenIsoSprachCode())) return false;
  m_vglPosition = vglPosition;
  return YNamed(position->Visit(*this), GetError(), position);
}

bool Y_PositionsVergleicher::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Other kinds are passed over with success and leave no record.
  if (!(kind & (AnyArtikel | KonstruktionsEntry))) return true;
  // The reference casts below rely on both having the same class, since a dynamic_cast to a
  // reference throws when it does not fit.
  if (!m_vglPosition || m_vglPosition->ClassName() != entry.ClassName()) return false;
  IPositionEntry &a = dynamic_cast<IPositionEntry&>(entry), &b = *m_vglPosition;
  const auto artikel = [](IPositionEntry& p) -> auto& { return dynamic_cast<Y_TechnikArtikelEntry&>(p); };
  const auto konstruktion = [](IPositionEntry& p) -> auto& { return dynamic_cast<Y_KonstruktionsEntry&>(p); };
  VergleichePreis(a, b);
  VergleicheVermassung(a, b);
  // Kind is compared exactly here, not as a mask. A construction gets six records, a
  // TechnikArtikelEntry five and other articles four.
  if (kind == TechnikArtikelEntry) VergleicheTechnik(artikel(a), artikel(b));
  if (kind == KonstruktionsEntry) VergleicheTechnik(konstruktion(a), konstruktion(b));
  VergleicheNotizen(a, b);
  if (kind == KonstruktionsEntry) VergleicheBAnweisungen(konstruktion(a), konstruktion(b));
  VergleicheZubehoere(a, b);
  return true;
}

// ---- The records

void Y_PositionsVergleicher::Add(const Komponente& komponente, const Y_LStringW& wert, bool gleich) {
  // The first mark depends on the component alone, the second also on the result. Different notes
  // set all three marks, different technical data only bUnterschiedlich. The initialisers must
  // keep the order of the members.
  m_daten.push_back({.bUnterschiedlich = !gleich,
                     .bKennzeichenA = komponente.IsNotizen() || komponente.IsZubehoere() || komponente.IsBAnweisungen(),
                     .bKennzeichenB = !gleich && !komponente.IsTechnikDaten(),
                     .strKey = komponente.Get(),
                     .strBezeichnung = komponente.GetT(),
                     .strWert = wert,
                     .strErgebnis = gleich ? YTextOf(L"IDENTISCH") : YTextOf(L"UNTERSCHIEDLICH")});
}

void Y_PositionsVergleicher::VergleichePreis(IPositionEntry& a, IPositionEntry& b) {
  const auto preisVon = [](IPositionEntry& position) {
    // Both prices are made in the same way and without options, so that a difference comes from
    // the positions themselves.
    return Y_PositionsPreis::CreateOhneOptionen(position, Y_LumoAnsicht::Mandant(), Y_PositionsPreis::Default());
  };
  const auto preis = preisVon(a), vglPreis = preisVon(b);
  Add(Komponente::Preis(), preis ? GetValueFormattedAsPreis(preis->GetEinzelPreis()) : Y_LStringW(),
      VergleichePositionsPreis(preis.get(), vglPreis.get()));
}

void Y_PositionsVergleicher::VergleicheVermassung(IPositionEntry& a, IPositionEntry& b) {
  const auto menge = a.CreateMengenBearbeiter(true), vglMenge = b.CreateMengenBearbeiter(true);
  Add(Komponente::Vermassung(), GetVermassungsAnzeigeText(menge.get()),
      VergleicheVermassung(menge.get(), vglMenge.get()));
}

void Y_PositionsVergleicher::VergleicheNotizen(const IPositionEntry& a, const IPositionEntry& b) {
  // Both notes are fetched with the same line break text, otherwise equal notes could differ in it
  // alone.
  const Y_LStringW notiz = a.GetNotiz(IPosTabEntry::GetNotizNewLineText());
  Add(Komponente::Notizen(), notiz, notiz == b.GetNotiz(IPosTabEntry::GetNotizNewLineText()));
}

// The text is only the number of accessories of the first position, so two positions with the same
// number can still be different.
void Y_PositionsVergleicher::VergleicheZubehoere(const IPositionEntry& a, const IPositionEntry& b) {
  Add(Komponente::Zubehoere(), GetAnzahlAnzeigeText(a.GetZubehoerListe()->Anzahl()),
      VergleicheZubehoer(a.GetZubehoerListe(), b.GetZubehoerListe()));
}

void Y_PositionsVergleicher::VergleicheTechnik(const Y_TechnikArtikelEntry& a, const Y_TechnikArtikelEntry& b) {
  Add(Komponente::TechnikDaten(), Komponente::TechnikDaten().GetT(),
      VergleicheTechnikDaten(a.GetTechnikdaten(), b.GetTechnikdaten()));
}

void Y_PositionsVergleicher::VergleicheTechnik(const Y_KonstruktionsEntry& a, const Y_KonstruktionsEntry& b) {
  // The technical data are compared only if the basic data are equal. The record does not tell
  // which of the two differs.
  Add(Komponente::TechnikDaten(), a.GetGrunddatenKurzBez(),
      VergleicheGrundDaten(a.GetGrunddaten(), b.GetGrunddaten()) &&
          VergleicheTechnikDaten(a.GetTechnikdaten(), b.GetTechnikdaten()));
}

void Y_PositionsVergleicher::VergleicheBAnweisungen(const Y_KonstruktionsEntry& a, const Y_KonstruktionsEntry& b) {
  Add(Komponente::BAnweisungen(), GetAnzahlAnzeigeText(a.GetBearbeitungsListe().Anzahl()),
      VergleicheBAnweisungen(a.GetBearbeitungsListe(), b.GetBearbeitungsListe()));
}

// ---- What counts as equal

bool Y_PositionsVergleicher::VergleichePositionsPreis(const Y_PosTabEntryPreis* a, const Y_PosTabEntryPreis* b) {
  // A price missing on either side counts as different, even if both are missing.
  return a && b && a->GetEinzelPreis() == b->GetEinzelPreis();
}

bool Y_PositionsVergleicher::VergleicheVermassung(const Y_PosTabEntryMenge* a, const Y_PosTabEntryMenge* b) {
  // The single measures are compared by place and amount only. Their kind, such as width or
  // height, is not looked at.
  return a && b && a->GetGesamtMenge() == b->GetGesamtMenge() &&
         PaarweiseGleich(&a->GetEinzelMengen(), &b->GetEinzelMengen(),
                         [](const IMass& x, const IMass& y) { return x.GetMenge() == y.GetMenge(); });
}

bool Y_PositionsVergleicher::VergleicheZubehoer(const Y_ZubehoerListe* a, const Y_ZubehoerListe* b) {
  // An accessory is equal only if its own follow-up accessories are equal too, again in the same
  // order.
  return PaarweiseGleich(a, b, [](const IZubehoerEntry& x, const IZubehoerEntry& y) {
    return GleicherArtikel(x, y) && VergleicheFolgeZubehoer(x.GetFolgeZubehoerListe(), y.GetFolgeZubehoerListe());
  });
}

bool Y_PositionsVergleicher::VergleicheFolgeZubehoer(const Y_FolgeZubehoerListe* a, const Y_FolgeZubehoerListe* b) {
  return PaarweiseGleich(a, b, GleicherArtikel);
}

bool Y_PositionsVergleicher::VergleicheBAnweisungen(const Y_ArtikelBAnweisungListe& a,
                                                    const Y_ArtikelBAnweisungListe& b) {
  const auto texte = [](const Y_ArtikelBAnweisung& x) {
    return std::tuple(x.GetKey(), x.GetBezeichnung(), x.GetFeld(), x.GetSeite(), x.GetMasse());
  };
  // Both lists must have the same length and match in these five values at each place. Two empty
  // lists are equal.
  return std::ranges::equal(a, b, {}, texte, texte);
}

bool Y_PositionsVergleicher::VergleicheTechnikDaten(const Y_ArchiveRef& a, const Y_ArchiveRef& b) {
  // Unlike prices, technical data missing on both sides count as equal. Missing on one side only,
  // they differ.
  return a && b ? a->IsEqualTo(*b) : !a && !b;
}

// ---- Texts

Y_LStringW Y_PositionsVergleicher::GetVermassungsAnzeigeText(const Y_PosTabEntryMenge* menge) const {
  if (!menge) return {};
  Y_String_Array masse;
  for (const IMass* mass : menge->GetEinzelMengen())
    masse.push_back(GetValueFormattedAsEinheit(mass->GetMenge().GetValue(), mass->GetMenge().GetEinheit()));
  // The template is chosen by the number of measures, which fill it in list order. With none or
  // more than three the text is empty, which has no effect on the comparison.
  switch (masse.Anzahl()) {
    case 1: return masse[0];
    case 2: return YTextOf(L"ANZEIGE_VAR1_/_VAR2", {masse[0], masse[1]});
    case 3: return YTextOf(L"ANZEIGE_VAR1_/_VAR2_/_VAR3", {masse[0], masse[1], masse[2]});
    default: return {};
  }
}

Y_LStringW Y_PositionsVergleicher::GetAnzahlAnzeigeText(int anzahl) const {
  return GetValueFormattedAsEinheit(anzahl, GetEinheit(Y_EinheitId::Stueck));
}
