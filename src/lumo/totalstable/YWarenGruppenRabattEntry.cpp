/*
 * Restricts a discount line to what a goods group discount may be, and stores it. CopyFrom takes
 * the template's base data and then fixes the settings that are not open to this kind of line; the
 * overridden setters keep them fixed afterwards. DoAfterInsert settles the VAT keys and whether
 * the line is active. Fields and Exchange both convert older records, which knew a single goods
 * group, into the set used now.
 */
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"

#include "lumo/totalstable/YSumTab.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"

namespace {
constexpr Y_ID s_keiner = Y_KidFactory::GetKidKeinenEintrag();
}

Y_WarenGruppenRabattEntry::Y_WarenGruppenRabattEntry(const Y_ID& kid, Y_SumTab* table) : Y_RabattZeile(kid, table) {
  if (kid.IsValid()) m_rabattBasis = Y_AtRabattBasis::StaffelRabatt();  // a new one; old records name none
}

// The fixed values follow CopyBaseDataFrom, so they win over whatever it has set from the
// template. If that call fails, none of them is touched.
bool Y_WarenGruppenRabattEntry::CopyFrom(const Y_WarenGruppenRab* vorlage) {
  if (!CopyBaseDataFrom(vorlage)) return false;
  m_skontoFaehig = m_dienstleistung = false;
  m_erloesKonto = m_kostenStelle = m_warenGruppe = s_keiner;
  m_provisionsGruppe = Y_KidFactory::GetKidAlleEintraege();
  m_bezug = Y_AtZuAbschlagsSummenBezug::VorgaengerSummenBezug();
  m_BezWarenGruppen = Y_Kid_Set(vorlage->GetWarenGruppen());
  return true;
}

bool Y_WarenGruppenRabattEntry::DoAfterInsert() {
  // Without VAT keys the insertion fails here and m_aktiv keeps its former value.
  if (!DetermineMwstKeys()) return false;
  m_aktiv = FitsRabattierung();
  return true;
}

// ---- What it cannot be. A user can type a percentage of the wrong sign: that is no fault to report.

bool Y_WarenGruppenRabattEntry::SetZuschlagBetragTo(Y_LumoAnsicht, const Y_Currency&) { return Verboten(); }
bool Y_WarenGruppenRabattEntry::SetZuschlagProzentTo(const Y_Prozent& prozent) {
  // Zero and negative values go on to the base class, so -3 is passed on, while 3 returns false
  // with nothing changed and without Verboten().
  return prozent.GetValue() <= 0 && Y_RabattZeile::SetZuschlagProzentTo(prozent);
}
bool Y_WarenGruppenRabattEntry::SetVerrechnet(bool verrechnet) {
  return verrechnet ? Verboten() : Y_RabattZeile::SetVerrechnet(false);
}
void Y_WarenGruppenRabattEntry::SetSkontoFaehig(bool faehig) {
  if (faehig) Verboten();
  else m_skontoFaehig = false;
}
void Y_WarenGruppenRabattEntry::SetDienstleistung(bool dienstleistung) {
  if (dienstleistung) Verboten();
  else m_dienstleistung = false;
}
void Y_WarenGruppenRabattEntry::SetIsAbschlagIntern(bool abschlag) {
  if (abschlag) Y_RabattZeile::SetIsAbschlagIntern(true);
  else Verboten();
}
// The argument is ignored and the field goes back to "no entry", so callers that set accounts on
// any line need no special case.
void Y_WarenGruppenRabattEntry::SetErloesKontoID(const Y_ID&) { m_erloesKonto = s_keiner; }
void Y_WarenGruppenRabattEntry::SetFibuKostenStelleID(const Y_ID&) { m_kostenStelle = s_keiner; }
void Y_WarenGruppenRabattEntry::SetProvisionsGruppeID(const Y_ID&) { Verboten(); }
void Y_WarenGruppenRabattEntry::SetWarengruppeID(const Y_ID&) { Verboten(); }

// ---- Stored forms

void Y_WarenGruppenRabattEntry::Fields(Y_Fields& f) {
  Y_RabattZeile::Fields(f);
  const int version = f.Version(StaticClassName(), 6);
  if (!version) return;
  // The version steps run before the reads below. A field that is newer than the record is not
  // read and keeps the value given here; for example, a version 2 record reads m_aktiv but keeps
  // m_hasBezSumme as true.
  if (version < 2) m_aktiv = FitsRabattierung();
  if (version < 3) m_hasBezSumme = true;
  if (version < 6) m_erloesKonto = m_kostenStelle = s_keiner;
  f({}, m_aktiv, 2);
  f({}, m_hasBezSumme, 3);
  int anzahl = m_BezWarenGruppen.Anzahl();  // the set stores it once more
  f({}, anzahl, 4);
  f({}, m_BezWarenGruppen, 4);
  if (version >= 4) return;
  // Records before version 4 hold one id in place of count and set. It has to be read from this
  // position and becomes a set of one.
  Y_ID einzige;
  f({}, einzige);
  m_BezWarenGruppen = Y_Kid_Set({&einzige, 1});
}

void Y_WarenGruppenRabattEntry::Exchange(Y_Fields& f) {
  Y_RabattZeile::Exchange(f);
  const int version = f.Version(StaticLowerClassName(), 3, f.Required);
  f(L"aktiv", m_aktiv);
  f(L"hasbezsumme", m_hasBezSumme);
  // Must come after the read of "aktiv", because for version 1 the computed value replaces the one
  // just read.
  if (version == 1) m_aktiv = FitsRabattierung();
  if (version == 3) f(L"bezwarengruppen", m_BezWarenGruppen, f.Required | f.InClass);
  else if (const IWarenGruppe* einzige = YGetWarenGruppenServer().GetEntryByKurzBez(f.GetText(L"bezwarengruppekey")))
    m_BezWarenGruppen = Y_Kid_Set({&einzige->GetKid(), 1});
}

Y_SumTabEntry::Zellen Y_WarenGruppenRabattEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_RabattZeile::GetZellen(ansicht);
  // With &= a line hidden by the base class stays hidden. Otherwise, outside the mode that shows
  // empty discounts, a line with m_hasBezSumme set and an amount of 0.00 is still left out.
  zellen.Sichtbar &=
      IsTabModeSet(Y_SumTab::MitLeerenWarenGruppenRabatten) || (m_hasBezSumme && !zellen.Betrag.IsZero());
  return zellen;
}
