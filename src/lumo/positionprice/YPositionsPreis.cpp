/*
 * Computes the price of a position from its article and the entries below it. AddUpAnteile walks
 * over accessories and extensions; Holds and the way an entry is shown decide which of the six
 * scopes in m_bereiche takes its amount, if one does. The readers take their figures from those
 * scopes, and the first three make up the piece price together with the article. Changes run the
 * other way: SettleInAnteile scales the entries below by a factor, and DiscountZuschlaege hands a
 * changed discount on to surcharges and marks the price dirty.
 */
#include "lumo/positionprice/YPositionsPreis.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPreisReport.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/appfw/YMessage.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YErrorHandler.h"

using B = Y_PreisBereich;

namespace {
// This is 3 because the enumeration puts the three settled scopes first. It serves as the count
// for GetPreisMit and as the offset at which SettleInAnteile begins with the separate ones, so a
// new settled scope belongs before AuszuweisendesZubehoer.
constexpr std::size_t s_verrechnete = std::size_t(B::AuszuweisendesZubehoer);  // the number of those scopes
}

Y_PositionsPreis::Y_PositionsPreis(IPositionEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht,
                                   int level)
    : Y_PreisAufbau(entry, artikelPreis, ansicht, level), m_position(entry) {
  // Done in the body because m_bereiche is constructed only after the base class that reads it.
  SetAnteile(m_bereiche);
}

Y_Preis Y_PositionsPreis::GetEpAnteil(B bereich) const { return AlsPreis(GetAnteil(bereich).GetBetrag()); }
// Shares are held for one piece: 20 at 3 pieces gives 60.
Y_Preis Y_PositionsPreis::GetGpAnteil(B bereich) const { return GetEpAnteil(bereich) * GetStueck(); }
Y_Preis Y_PositionsPreis::GetEpAnteil(Y_PreisKomponente k, B bereich) const {
  return AlsPreis(GetAnteil(bereich).Get(k));
}
Y_Preis Y_PositionsPreis::GetGpAnteil(Y_PreisKomponente k, B bereich) const {
  return GetEpAnteil(k, bereich) * GetStueck();
}
Y_Currency Y_PositionsPreis::GetEpEigenenEinkauf(Y_KostenAnteil anteil) const {
  const Y_PreisKomponente einkauf = GetEinkauf(anteil);
  // For a construction entry the purchase cost of its surcharges counts as its own, settled or
  // shown: 100 for the article with surcharges of 10 and 5 gives 115. Accessories and attachments
  // stay out. For other entries, or without a position, the article stands alone.
  if (!m_position || !m_position->IsKonstruktionsEntry()) return GetEpAnteilArtikel(einkauf);
  return GetEpAnteilArtikel(einkauf).GetValue() + GetAnteil(B::VerrechneteZuschlaege).Get(einkauf) +
         GetAnteil(B::AuszuweisendeZuschlaege).Get(einkauf);
}
Y_Currency Y_PositionsPreis::GetPreisFuer(Umfang umfang) const {
  return umfang == Umfang::Verrechnete ? GetPreisMit(s_verrechnete) : Y_PreisAufbau::GetPreisFuer(umfang);
}

// ---- The entries below, whose pieces are those for one piece of the position

bool Y_PositionsPreis::AddUpAnteile() {
  for (IZubehoerEntry* const zubehoer : *m_position->GetZubehoerListe())
    if (!AktualisiereZubehoerPreisDaten(*zubehoer)) return false;
  for (IPosExtensionEntry* const extension : *m_position->GetPosExtensionListe())
    if (!AktualisiereZuschlagPreisDaten(*extension)) return false;
  return true;
}

bool Y_PositionsPreis::IsEinzeln(const IPosTabEntry& entry) { return entry.IsAusgewiesen() || entry.IsVerborgen(); }
bool Y_PositionsPreis::IsWahlweise(const IPosTabEntry& extension) {
  return extension.IsAlternativ() && !extension.GetOwner()->IsAlternativ();
}

// In a position that is an option itself, what is one of another kind does not.
bool Y_PositionsPreis::Counts(const IPosTabEntry& entry) {
  const IPosTabEntry* const option = YOptionVon(entry);
  const IPositionEntry* const position = YPositionVon(entry);
  if (YIsUnterVariante(entry)) return false;
  // An entry under no option counts. One under an option counts if its position falls under that
  // same option; otherwise YIsUnerwuenscht decides from the position's own kind. An option without
  // a position does not count.
  return !option || (position && (option == YOptionVon(*position) ||
                                  !YIsUnerwuenscht(*option, position->IsAlternativ(), position->IsBedarf())));
}
bool Y_PositionsPreis::Holds(const IPosTabEntry& entry) const {
  // Without the flag most options stay in: an alternative accessory is held, but an alternative
  // extension in a position that is no alternative is not.
  if (GetLevel() & s_ohneOptionen) return Counts(entry);
  return !YIsUnterVariante(entry) && !(entry.IsPosExtension() && IsWahlweise(entry));
}
std::unique_ptr<Y_PositionsPreis> Y_PositionsPreis::CreateOhneOptionen(IPositionEntry& position, Y_LumoAnsicht ansicht,
                                                                       int level) {
  // The flag travels as a bit of the level, so 3 becomes 515, and Holds finds it there by masking.
  return position.CreatePositionsPreisBearbeiter(ansicht, level | s_ohneOptionen);
}

bool Y_PositionsPreis::AddUpByDarstellung(IPosTabEntry& entry, B verrechnet, B ausgewiesen) {
  if (entry.IsVerrechnet()) return AddUp(entry, m_bereiche[std::size_t(verrechnet)]);
  if (IsEinzeln(entry)) return AddUp(entry, m_bereiche[std::size_t(ausgewiesen)]);
  // A suppressed entry is a success that adds nothing; what fits none of the kinds is reported
  // with its value.
  return entry.IsUnterdrueckt() || YReportError(L"ERF_ERR_PREISDARSTELLUNG_UNKNOWN", {entry.GetPreisDarst().Get()});
}

// Settled parts are in the price of their accessory. The others are shown, whatever becomes of the accessory.
bool Y_PositionsPreis::AktualisiereZubehoerPreisDaten(IZubehoerEntry& zubehoer) {
  // Returns before the parts as well, so neither a summed accessory nor anything under it reaches
  // the scopes from here.
  if (zubehoer.IsSummiertesZubehoer()) return true;
  if (Holds(zubehoer) && !AddUpByDarstellung(zubehoer, B::VerrechnetesZubehoer, B::AuszuweisendesZubehoer))
    return false;
  Y_PreisAnteil& ausgewiesen = m_bereiche[std::size_t(B::AuszuweisendesZubehoer)];
  for (IFolgeZubehoerEntry* const teil : *zubehoer.GetFolgeZubehoerListe())
    if (IsEinzeln(*teil) && Holds(*teil) && !AddUp(*teil, ausgewiesen, zubehoer.GetStueck())) return false;
  return true;
}

bool Y_PositionsPreis::AktualisiereZuschlagPreisDaten(IPosExtensionEntry& extension) {
  if (!Holds(extension)) return true;
  // Whatever is no attachment goes to the surcharges.
  return extension.IsAnbauEntry() ? AddUpByDarstellung(extension, B::VerrechneteAnbauten, B::AuszuweisendeAnbauten)
                                  : AddUpByDarstellung(extension, B::VerrechneteZuschlaege, B::AuszuweisendeZuschlaege);
}

// ---- Typed prices

bool Y_PositionsPreis::ChangeStueckPreisTo(const Y_Currency& preis, bool& changed) {
  return ModifyPreis(Umfang::Verrechnete, preis, changed);
}
bool Y_PositionsPreis::ChangeEinzelPreisTo(const Y_Currency& preis, bool& changed, bool ohneFrage) {
  return ModifyPreis(ohneFrage ? Umfang::Alle : Umfang::AlleNachFrage, preis, changed);
}

bool Y_PositionsPreis::SettleInAnteile(double faktor, Umfang umfang) {
  if (m_position->IsKonstruktionsVarEntry()) return true;  // nothing below it is in its price
  const auto hatBetrag = [](const Y_PreisAnteil& anteil) { return !anteil.GetBetrag().IsZero(); };
  // The user is asked only if a scope shown separately has an amount that the change could touch.
  // Without one, or when no question is wanted, the scaling starts at once.
  if (umfang != Umfang::AlleNachFrage || std::ranges::none_of(GetAnteile().subspan(s_verrechnete), hatBetrag))
    return VerrechnePreisAnteilInZubehoer(faktor, umfang == Umfang::Verrechnete);
  Y_Message frage = Y_Message::Frage(L"CAPTION_LUMO_MSG", L"LUMO_MSG_EINZELZUBEHOER_VERRECHNEN");
  if (!ProcessMessage(frage)) return YReportError(L"LUMO_ERR_FRAGE_OHNE_ANTWORT", {frage.GetText()});
  // No spares the entries shown separately; the settled ones are scaled either way. Without an
  // answer the method has returned above and nothing is scaled.
  return VerrechnePreisAnteilInZubehoer(faktor, frage.GetAntwort() == Y_Message::AntwortNein);
}

bool Y_PositionsPreis::VerrechnePreisAnteilInZubehoer(double faktor, bool ohneAusgewiesene) {
  for (IPosExtensionEntry* const extension : *m_position->GetPosExtensionListe())
    if (!Scale(*extension, faktor, ohneAusgewiesene)) return false;
  for (IZubehoerEntry* const zubehoer : *m_position->GetZubehoerListe())
    if (!Scale(*zubehoer, faktor, ohneAusgewiesene)) return false;
  return true;
}

// ---- Discounts

// A colour that was given away stays so when somebody only confirms the discount of its window.
template <class... Rabatt>
bool Y_PositionsPreis::DiscountZuschlaege(bool& changed, const Rabatt&... rabatt) {
  // The pack holds a percentage, a discount group or nothing, and so picks the matching
  // ChangeRabattProzentExternTo for each surcharge concerned.
  if (!m_position || !changed) return true;
  bool erfolg = true;
  for (IPosExtensionEntry* const extension : *m_position->GetPosExtensionListe()) {
    if (!extension->IsZuschlagFaktorEntry() || !extension->UseFensterRabattierung()) continue;
    const auto preis = CreatePreisVon(*extension, Default());
    bool geaendert = false;
    // The local flag keeps the caller's from being overwritten. A price that cannot be created
    // counts as a failure, yet the loop goes on with the remaining surcharges.
    erfolg &= preis && preis->ChangeRabattProzentExternTo(rabatt..., geaendert);
  }
  // The surcharges are part of the scopes, so the sums must be built anew, also when one of the
  // changes failed.
  SetDirty(true);
  return erfolg;
}

bool Y_PositionsPreis::ChangeRabattBetragExternTo(const Y_Currency& betrag, bool& changed) {
  // The percentage is read only after the base class has taken the amount over, and that is what
  // the surcharges get: 50 off 500 reaches them as 10.
  return Y_PreisAufbau::ChangeRabattBetragExternTo(betrag, changed) &&
         DiscountZuschlaege(changed, GetRabattProzentArtikel());
}
bool Y_PositionsPreis::ChangeRabattProzentExternTo(double prozent, bool& changed) {
  return Y_PreisAufbau::ChangeRabattProzentExternTo(prozent, changed) && DiscountZuschlaege(changed, prozent);
}
bool Y_PositionsPreis::ChangeRabattProzentExternTo(const Y_ID& rabattGruppe, bool& changed) {
  const Y_ID bisherige = GetRabattGruppenId();
  if (!Y_PreisAufbau::ChangeRabattProzentExternTo(rabattGruppe, changed)) return false;
  // If both groups give 10 percent, changed may stay false, but the ids differ and the surcharges
  // still move to the new group. This needs the old id from before the call to the base class.
  bool istNeu = changed || GetRabattGruppenId() != bisherige;  // which follows another scheme, also at the same rate
  return DiscountZuschlaege(istNeu, rabattGruppe);
}
bool Y_PositionsPreis::ChangeRabattProzentExternTo(bool& changed) {
  return Y_PreisAufbau::ChangeRabattProzentExternTo(changed) && DiscountZuschlaege(changed);
}

// ---- Report

void Y_PositionsPreis::GetReport(Y_Report& report) const {
  struct Betrag {
    Y_LStringW label;
    B bereich;
  };
  // The settled scopes must stand before the others, because the loop below writes the piece price
  // as a subtotal on reaching AuszuweisendesZubehoer. Within each half the order is that of the
  // report, not of the enumeration.
  static constexpr Betrag betraege[] = {{L"Verrechneter ZubehoerBetrag", B::VerrechnetesZubehoer},
                                        {L"Verrechneter AnbauBetrag", B::VerrechneteAnbauten},
                                        {L"Verrechneter ZuschlagBetrag", B::VerrechneteZuschlaege},
                                        {L"Auszuweisender ZubehoerBetrag", B::AuszuweisendesZubehoer},
                                        {L"Auszuweisender AnbauBetrag", B::AuszuweisendeAnbauten},
                                        {L"Auszuweisender ZuschlagBetrag", B::AuszuweisendeZuschlaege}};
  Y_PreisReport tabelle(report);
  tabelle.Write(L"Artikel Stückpreis", GetArtikelStueckPreis());
  for (const auto& [label, bereich] : betraege) {
    if (bereich == B::AuszuweisendesZubehoer) tabelle.Write(L"Stückpreis", GetStueckPreis());
    tabelle.Write(label, GetEpAnteil(bereich));
  }
  tabelle.WriteEinzelUndGesamtPreis(*this);
  tabelle.Write(L"Montage Artikel Stückpreis", GetEpMontageAnteilArtikel());
  for (const auto& [label, bereich] : betraege)
    tabelle.Write(L"Montage " + label, GetEpAnteil(Y_PreisKomponente::Montage, bereich));
  // Surcharges have no material.
  tabelle.WriteKomponenten(*this, Y_PreisReport::Position,
                           {{L"verrechnetes Zubehör", GetAnteil(B::VerrechnetesZubehoer)},
                            {L"ausgewiesenes Zubehör", GetAnteil(B::AuszuweisendesZubehoer)},
                            {L"verrechneter Zuschlag", GetAnteil(B::VerrechneteZuschlaege), false},
                            {L"ausgewiesener Zuschlag", GetAnteil(B::AuszuweisendeZuschlaege), false},
                            {L"verrechneter Anbau", GetAnteil(B::VerrechneteAnbauten)},
                            {L"ausgewiesener Anbau", GetAnteil(B::AuszuweisendeAnbauten)}});
}
