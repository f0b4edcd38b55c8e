/*
 * Filters and sums the surcharges of a calculation scheme by their kind, and looks up the rates of
 * cost centres. The sums come from one helper, the lists of rates and texts from another, and both
 * walk the surcharge list from front to back. Material overheads go their own way: a fixed key per
 * material group picks the matching entries, whose rates are added to the overall rate. Nothing is
 * cached, so a query sees the entries as they are at that moment.
 */
#include "platform/trade/YKalkSchema.h"

namespace {
using Art = Y_AtKalkZuschlagArt;

// Rates are added, not compounded: 10 and 5 percent give 15, not 15.5. Without an entry of the
// kind the sum is 0.
double GetSumme(const Y_KalkZuschlagListe& liste, const Art& art) {
  double summe = 0;
  for (const Y_KalkZuschlag& zuschlag : liste)
    if (zuschlag.GetArt() == art) summe += zuschlag.GetSatz();
  return summe;
}

// The getter passed in picks rate or designation while the filter stays the same. Rates and texts
// fetched for one kind therefore match by index, as long as the list is not changed in between.
template <class Wert>
Y_ObjArray<Wert> GetAlle(const Y_KalkZuschlagListe& liste, const Art& art,
                         const Wert& (Y_KalkZuschlag::*getWert)() const) {
  Y_ObjArray<Wert> werte;
  for (const Y_KalkZuschlag& zuschlag : liste)
    if (zuschlag.GetArt() == art) werte.AddTail((zuschlag.*getWert)());
  return werte;
}

// The total rate plus the own ones of a material group.
double GetMaterialGMK(const Y_KalkSchema& schema, const wchar_t* gruppe) {
  // An overall rate of 5 with group entries of 2 and 1 gives 8; a group without entries gets the
  // 5.
  double satz = schema.GetMaterialGMKGesamt();
  // The kind is checked besides the text, because a surcharge of another kind could carry the same
  // designation.
  for (const Y_KalkZuschlag& zuschlag : schema.GetConstKalkZuschlagIterator())
    if (zuschlag.IsVordefiniert() && zuschlag.GetKalkBezeichnung() == gruppe) satz += zuschlag.GetSatz();
  return satz;
}
}  // namespace

bool Y_KalkZuschlag::IsVordefiniert() const { return m_Art.IsMaterialGMK(); }
void Y_KalkZuschlag::Fields(Y_Fields& f) {
  f.Version(L"Y_KalkZuschlag", 1);
  f(L"art", m_Art);
  f(L"bezeichnung", m_KalkBezeichnung);
  f(L"satz", m_Satz);
}

double Y_KalkZuschlagListe::GetSummeHerstellKostenZuschlag() const { return GetSumme(*this, Art::HerstellKosten()); }
double Y_KalkZuschlagListe::GetSummeSelbstKostenZuschlag() const { return GetSumme(*this, Art::SelbstKosten()); }
double Y_KalkZuschlagListe::GetSummeVerkaufsPreisZuschlag() const { return GetSumme(*this, Art::VerkaufsPreis()); }

void Y_FertZuschlag::Fields(Y_Fields& f) {
  f.Version(L"Y_FertZuschlag", 1);
  f(L"kostenstelle", m_IdKostenStelle);
  f(L"gemeinkostenzuschlag", m_GemeinKostenZuschlag);
  f(L"zeitfaktor", m_ZeitFaktor);
}

// The overall material rate, the fixed shares and the raw-material flag do not count: a scheme in
// which only those are set is still empty.
bool Y_KalkSchema::IsEmpty() const {
  return m_KurzBez.IsEmpty() && m_LangBez.IsEmpty() && m_zuschlaege.IsEmpty() && m_fertZuschlaege.IsEmpty();
}

Y_Real_Array<> Y_KalkSchema::GetHerstellZuschlagSaetze() const {
  return GetAlle(m_zuschlaege, Art::HerstellKosten(), &Y_KalkZuschlag::GetSatz);
}
Y_Real_Array<> Y_KalkSchema::GetSelbstKstZuschlagSaetze() const {
  return GetAlle(m_zuschlaege, Art::SelbstKosten(), &Y_KalkZuschlag::GetSatz);
}
Y_Real_Array<> Y_KalkSchema::GetVerkaufsPreisZuschlagSaetze() const {
  return GetAlle(m_zuschlaege, Art::VerkaufsPreis(), &Y_KalkZuschlag::GetSatz);
}
Y_String_Array Y_KalkSchema::GetHerstellZuschlagTexte() const {
  return GetAlle(m_zuschlaege, Art::HerstellKosten(), &Y_KalkZuschlag::GetKalkBezeichnung);
}
Y_String_Array Y_KalkSchema::GetSelbstKstZuschlagTexte() const {
  return GetAlle(m_zuschlaege, Art::SelbstKosten(), &Y_KalkZuschlag::GetKalkBezeichnung);
}
Y_String_Array Y_KalkSchema::GetVerkaufsPreisZuschlagTexte() const {
  return GetAlle(m_zuschlaege, Art::VerkaufsPreis(), &Y_KalkZuschlag::GetKalkBezeichnung);
}

bool Y_KalkSchema::GetFertZuschlagByKid(const Y_ID& kostenStelle, double& satz) const {
  const Y_FertZuschlag* const zuschlag = m_fertZuschlaege.pFind(&Y_FertZuschlag::GetIdKostenStelle, kostenStelle);
  if (zuschlag) satz = zuschlag->GetGemeinKostenZuschlag();
  return zuschlag;
}
// A caller that ignores the result has to preset the factor, since a cost centre without an entry
// leaves it as it was.
bool Y_KalkSchema::GetFertFaktorByKid(const Y_ID& kostenStelle, double& faktor) const {
  const Y_FertZuschlag* const zuschlag = m_fertZuschlaege.pFind(&Y_FertZuschlag::GetIdKostenStelle, kostenStelle);
  if (zuschlag) faktor = zuschlag->GetZeitFaktor();
  return zuschlag;
}

// The keys must be spelled as in the entries. One that matches no entry raises no error, the group
// just gets the overall rate.
double Y_KalkSchema::GetMaterialGMKZuschlagHolz() const { return GetMaterialGMK(*this, L"MGK_HOLZ"); }
double Y_KalkSchema::GetMaterialGMKZuschlagProfile() const { return GetMaterialGMK(*this, L"MGK_PROFILE"); }
double Y_KalkSchema::GetMaterialGMKZuschlagAnstrich() const { return GetMaterialGMK(*this, L"MGK_ANSTRICH"); }
double Y_KalkSchema::GetMaterialGMKZuschlagGlas() const { return GetMaterialGMK(*this, L"MGK_GLAS"); }
double Y_KalkSchema::GetMaterialGMKZuschlagFuellung() const { return GetMaterialGMK(*this, L"MGK_FUELLUNG"); }
double Y_KalkSchema::GetMaterialGMKZuschlagBeschlag() const { return GetMaterialGMK(*this, L"MGK_BESCHLAG"); }
double Y_KalkSchema::GetMaterialGMKZuschlagBeschichtung() const { return GetMaterialGMK(*this, L"MGK_BESCHICHTUNG"); }
double Y_KalkSchema::GetMaterialGMKZuschlagArtikel() const { return GetMaterialGMK(*this, L"MGK_ARTIKEL"); }
double Y_KalkSchema::GetMaterialGMKZuschlagZubHolz() const { return GetMaterialGMK(*this, L"MGK_ZUBHOLZ"); }

void Y_KalkSchema::Fields(Y_Fields& f) {
  f.Version(L"Y_KalkSchema", 1);
  f(L"kurzbez", m_KurzBez);
  f(L"langbez", m_LangBez);
  f(L"zuschlaege", m_zuschlaege);
  f(L"fertzuschlaege", m_fertZuschlaege);
  f(L"materialgmkgesamt", m_MaterialGMKGesamt);
  f(L"fixanteilmgk", m_FixAnteilMGK);
  f(L"fixanteillohn", m_FixAnteilLohn);
  f(L"fixanteilfgk", m_FixAnteilFGK);
  f(L"fixanteilhsk", m_FixAnteilHSK);
  f(L"kalkaufrohmaterial", m_KalkAufRohMaterial);
}
