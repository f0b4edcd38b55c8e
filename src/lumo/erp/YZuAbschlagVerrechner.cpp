/*
 * Spreads totals lines over positions in three passes over copied tables. VisitPosTab collects
 * working copies of the entries that can take a share; VisitSumTab goes down the lines and keeps,
 * spreads or drops them; UebernehmeVerrechnung writes the copies back by Kid and removes the
 * marked lines. The member lists carry the results from one pass to the next, so the order is
 * fixed. Amounts are settled on the working copies, so a line is spread over prices that already
 * include the shares of the lines above it.
 */
#include "lumo/erp/YZuAbschlagVerrechner.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/settlement/YBelegPreisVerrechner.h"
#include "lumo/settlement/YPosTabPreisVerrechner.h"
#include "lumo/settlement/YSumTabPreisVerrechner.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YFormatServer.h"
#include "platform/trade/YWaehrung.h"

namespace {
constexpr Y_LStringW s_gescheitert = L"ERF_ERR_VERRECHNUNG_ZUABSCHLAEGE_FAILED";

// Filters a list and keeps its order. The choice may be a lambda or a pointer to a member
// function, which is why it is called through std::invoke.
template <class Liste>
Liste Choose(const Liste& alle, auto auswahl) {
  Liste gewaehlte;
  for (auto* element : alle)
    if (std::invoke(auswahl, element)) gewaehlte.AddTail(element);
  return gewaehlte;
}

// A retention is a share of what stands above it, and takes no other amount in. A discount on nothing would lose it.
bool TakesIn(const ISumTabEntry* zeile) {
  return !zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero() && !zeile->IsSicherheitsEinbEntry() &&
         !zeile->IsGewaehrleistungsEinbEntry() && !zeile->IsVerrechnet();
}

// A line after VAT holds a gross amount: it stands at its net amount while it takes its share.
bool SettleNetto(Y_SumTabPreisVerrechner verrechner, Y_LumoAnsicht ansicht, const Y_SumTabEntryListe& zeilen,
                 Y_Currency netto) {
  if (netto.IsZero()) return true;
  std::vector<Y_ZuAbschlagNachMwstEntry*> nachMwst;
  for (ISumTabEntry* const zeile : zeilen)
    if (auto* const brutto = dynamic_cast<Y_ZuAbschlagNachMwstEntry*>(zeile); brutto && !brutto->GiltFuerAlleMwstKeys())
      nachMwst.push_back(brutto);
  // Three steps in fixed order: set the net amounts, settle, turn back to gross. At 19 percent VAT
  // a line of 119 stands at 100; a share of -10 makes it 90, and it ends at 107.10. Lines that
  // hold for all VAT keys are not converted.
  const auto alsNetto = [&](auto* z) { return z->SetZuschlagBetragTo(ansicht, z->GetZuschlagBetragNetto(ansicht)); };
  const auto alsBrutto = [&](auto* z) { return z->SetZuAbschlagsBetragNetto(ansicht, z->GetZuschlagBetrag(ansicht)); };
  return std::ranges::all_of(nachMwst, alsNetto) && verrechner.VerrechneBetrag(zeilen, netto) &&
         std::ranges::all_of(nachMwst, alsBrutto);
}
}  // namespace

// A missing table gives a null copy, and DoWork then returns false.
Y_ZuAbschlagVerrechner::Y_ZuAbschlagVerrechner(int mode, const Y_LumoAnsicht& ansicht, const Y_PosTab* posTab,
                                               const Y_SumTab* sumTab, const Y_AtUmlageArt& umlageArt,
                                               IWorkerThread* thread)
    : Y_StatistikObjectErsteller(mode, umlageArt, thread),
      m_ansicht(ansicht),
      m_posTab(posTab ? posTab->CreateCopy(nullptr) : nullptr),
      m_sumTab(sumTab ? sumTab->CreateCopy(nullptr) : nullptr) {}

// Defined here because the unique_ptr members need the complete table types to delete them.
Y_ZuAbschlagVerrechner::~Y_ZuAbschlagVerrechner() = default;

const Y_Waehrung* Y_ZuAbschlagVerrechner::GetWaehrung() const {
  return m_posTab ? m_posTab->GetWaehrung(m_ansicht) : nullptr;
}

Y_LStringW Y_ZuAbschlagVerrechner::GetNichtVerrechnetenBetragText() const {
  return GetWaehrung() ? GetWaehrung()->CreateFormat().ToString(m_nichtVerrechnet) : m_nichtVerrechnet.ToString();
}

bool Y_ZuAbschlagVerrechner::DoWork() {
  if (!m_posTab || !m_sumTab) return false;
  m_nichtVerrechnet = {};
  m_positionen.RemoveAll();
  m_bleibende.RemoveAll();
  m_verrechnete.RemoveAll();
  // Without need for apportioning this succeeds and leaves the copies as they are. The lists are
  // reset above, but not the two tables: a second run would start from the prices that the first
  // has written back.
  return !IsVerrechnungBenoetigt() || (VisitPosTab(GetPosTab()) && VisitSumTab(GetSumTab()) && UebernehmeVerrechnung());
}

// ---- The entries that take shares

bool Y_ZuAbschlagVerrechner::VisitPosTab(Y_PosTab* posTab) {
  return posTab && std::all_of(posTab->begin(), posTab->end(), [&](IPositionEntry* position) {
           if (position->Visit(*this)) return true;
           GetError().AddHeadErrKey(s_gescheitert, {Y_LumoHelper::GetPosTabEntryIdentification(position, true)});
           return false;
         });
}

// An invoice shows summed accessories through their sums; statistics count them where they stand. What no price can
// take is told to their reader, while an invoice must not lose it, and fails.
bool Y_ZuAbschlagVerrechner::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  const bool ueberSummen = !IsUmgelegt();
  if (kind & (WithoutGoods | AnyImported)) return true;
  if (kind & (SumZubehoerEntry | SumFolgeZubehoerEntry) && !ueberSummen) return true;
  // A summed accessory is left out when its sum entry takes the share, or the same goods would
  // take it twice. Its children are still visited below.
  const bool summiert = ueberSummen && kind & (AnyZubehoer | AnyStueckListe) && entry.IsSummiertesZubehoer();
  const bool nimmtAuf = ueberSummen || Y_PosTabPreisVerrechner::CanHavePreis(&entry);
  if (!summiert && nimmtAuf && YZaehlt(entry)) m_positionen.AddTail(Y_BelegPreisVerrechner::CreateArbeitsKopie(entry));
  return !(kind & Parents) || VisitChildren(entry, GetError());
}

// ---- The lines; each sees only those above it

bool Y_ZuAbschlagVerrechner::VisitSumTab(Y_SumTab* sumTab) {
  return sumTab && std::all_of(sumTab->begin(), sumTab->end(), [&](ISumTabEntry* zeile) {
           if (zeile->Visit(*this)) return true;
           GetError().AddHeadErrKey(s_gescheitert, {Y_LumoHelper::GetSumTabEntryIdentification(zeile)});
           return false;
         });
}

bool Y_ZuAbschlagVerrechner::VisitLine(ISumTabEntry& zeile) {
  // One imported line fails the whole run, before anything is written back to the tables.
  if (zeile.IsImportedZuAbschlagEntry()) return YFail(GetError(), L"ERR_IMPORTEDZUABSCHLAEGE_NACH_MWST_VERRECHNUNG");
  const Y_ZuAbschlagVorMwstEntry* const vorMwst = AlsZuAbschlag(zeile, m_ansicht);
  // A discount on a goods group is not kept as a line, whatever its assignment; it is spread over
  // the entries of that group.
  const bool bleibt = vorMwst && !zeile.IsWarenGruppenRabattEntry() && DoesEntryMatchUmlageArt(vorMwst);
  // One that waits for prices: free positions would take it in, or wake it up when they take in others.
  const bool wartet = vorMwst ? (bleibt || !m_positionen.IsEmpty()) && !vorMwst->HasWirkung()
                              : zeile.IsWarenGruppenRabattEntry();  // which has taken nothing off
  // These lines are marked for removal without being spread, so their amounts reach neither a
  // price nor another line.
  if ((zeile.IsKundenRabattEntry() && zeile.IsInAktiv()) || wartet) {
    m_verrechnete.AddTail(zeile.GetKid());
    return true;
  }
  if (vorMwst) return bleibt ? Keep(zeile) : VerrechneZuAbschlagVorMwst(*vorMwst);
  if (const auto* const nachMwst = dynamic_cast<const Y_ZuAbschlagNachMwstEntry*>(&zeile))
    return DoesEntryMatchUmlageArt(nachMwst) ? Keep(zeile) : VerrechneZuAbschlagNachMwst(*nachMwst);
  // In this mode the remaining kinds of lines are passed over without a message.
  if (m_mode & NachMwstKey) return true;
  // They stay as they are. The run succeeds, and its errors name them to a caller who asks.
  if (zeile.IsAbschlagZahlungsEntry()) GetError().AddTailErrKey(L"ERR_ABSCHLAGSRECHNUNGSEINTRAEGE_VERRECHNUNG");
  if (zeile.IsTeilRechnungsEntry()) GetError().AddTailErrKey(L"ERR_TEILRECHNUNGSEINTRAEGE_VERRECHNUNG");
  return true;
}

// With its amount, whatever becomes of the sum that it refers to; also a retention, which no user may fix.
bool Y_ZuAbschlagVerrechner::Keep(const ISumTabEntry& zeile) {
  std::unique_ptr<ISumTabEntry> kopie = zeile.CreateCopy(nullptr);
  // The line is made fixed first, so that its amount no longer follows its sum.
  if (kopie->IsVariabel() && !static_cast<Y_ZuAbschlagVorMwstEntry&>(*kopie).SetVariabel(false)) return false;
  // The qualified call bypasses any override of SetZuschlagBetragTo in the class of the line. A
  // line already settled keeps the amount that its copy brought along.
  if (!kopie->IsVerrechnet() && !static_cast<Y_SumTabEntry&>(*kopie).Y_SumTabEntry::SetZuschlagBetragTo(
                                    m_ansicht, zeile.GetZuschlagBetrag(m_ansicht)))
    return false;
  // From here on the lines further down can place shares on this copy; those above it are already
  // done.
  m_bleibende.AddTail(std::move(kopie));
  return true;
}

bool Y_ZuAbschlagVerrechner::VerrechneZuAbschlagVorMwst(const Y_ZuAbschlagVorMwstEntry& zeile) {
  m_verrechnete.AddTail(zeile.GetKid());
  const Y_Currency betrag = zeile.GetZuschlagBetrag(m_ansicht);
  // Only entries tied to the goods group carry this discount. If there are none, the whole amount
  // ends up in m_nichtVerrechnet.
  if (const Y_WarenGruppenRabattEntry* const rabatt = zeile.GetWarenGruppenRabattEntry()) {
    const auto betroffen = [&](const IPosTabEntry* e) { return rabatt->HasBezugToWarenGruppe(e->GetWarenGruppe()); };
    return VerrechneBetrag(Choose(m_positionen, betroffen), {}, betrag);
  }
  // The discount lowers only what is open to it: entries that allow it, and customer discounts
  // above it that have stayed lines.
  if (zeile.IsKundenRabattEntry())
    return VerrechneBetrag(Choose(m_positionen, &IPosTabEntry::IsKundenRabattFaehig),
                           Choose(m_bleibende, &ISumTabEntry::IsKundenRabattEntry), betrag);
  if (zeile.GetSummenBezug().IsPosSummenBezug()) return VerrechneBetrag(m_positionen, {}, betrag);
  return VerrechneBetrag(m_positionen, Choose(m_bleibende, TakesIn), betrag);
}

bool Y_ZuAbschlagVerrechner::VerrechneZuAbschlagNachMwst(const Y_ZuAbschlagNachMwstEntry& zeile) {
  m_verrechnete.AddTail(zeile.GetKid());
  // Passed on as a net amount, because the kept lines are summed and settled net as well.
  return VerrechneBetrag(m_positionen, Choose(m_bleibende, TakesIn), zeile.GetZuschlagBetragNetto(m_ansicht));
}

bool Y_ZuAbschlagVerrechner::VerrechneBetrag(const Y_PosTabEntryListe& positionen, const Y_SumTabEntryListe& zeilen,
                                             Y_Currency betrag) {
  Y_PosTabPreisVerrechner verrechner(m_ansicht, GetPosTab());
  // Four cases: with neither entries nor lines the whole amount is left over; with one of them,
  // that one takes it all; with both, it is divided by their totals. Entries worth 900 and lines
  // worth 100 split -50 into -45 and -5.
  Y_Currency fuerPositionen = positionen.IsEmpty() ? Y_Currency() : betrag, rest;
  if (positionen.IsEmpty() && zeilen.IsEmpty()) rest = betrag;
  if (!positionen.IsEmpty() && !zeilen.IsEmpty()) {
    Y_ZielwertController teile(GetWaehrung());
    teile.assign({verrechner.BerechneGesamtSumme(positionen), BerechneGesamtSumme(zeilen)});
    if (!teile.VerteileBetrag(betrag)) return YFail(GetError(), teile.GetError());
    fuerPositionen = teile.front();
  }
  if (!verrechner.VerrechneBetrag(positionen, fuerPositionen, rest)) return YFail(GetError(), verrechner.GetError());
  // Leftovers add up by size, so 3 and -3 count as 6 and do not cancel each other out.
  m_nichtVerrechnet += rest.Abs();
  // The lines get the difference, not a second rounded share, so both parts add up to the amount
  // exactly. A difference of zero returns at once.
  return SettleNetto({m_ansicht, GetSumTab()}, m_ansicht, zeilen, betrag - fuerPositionen);
}

Y_Currency Y_ZuAbschlagVerrechner::BerechneGesamtSumme(const Y_SumTabEntryListe& zeilen) const {
  Y_Currency summe;
  for (const ISumTabEntry* const zeile : zeilen) {
    const Y_ZuAbschlagNachMwstEntry* const nachMwst = zeile->GetZuAbschlagNachMwstEntry();
    // Lines after VAT count net here, so that the total can be weighed against that of the
    // entries.
    summe += nachMwst ? nachMwst->GetZuschlagBetragNetto(m_ansicht) : zeile->GetZuschlagBetrag(m_ansicht);
  }
  return summe;
}

// ---- Back into the tables

bool Y_ZuAbschlagVerrechner::UebernehmeVerrechnung() {
  for (const IPosTabEntry* const kopie : m_positionen) {
    IPosTabEntry* const entry = m_posTab->pFindKeyExact(kopie->GetKid());
    // The entries below are left out of the copying, because those that take shares have working
    // copies of their own in the list.
    if (!entry || !entry->CopyFromExceptSubPos(kopie))
      return YFail(GetError(), L"ERF_ERR_POSTABENTRY_NOT_FOUND",
                   {kopie->ClassName(), Y_LumoHelper::GetPosTabEntryIdentification(kopie, true)});
    entry->SetDirty(IPosTabEntry::CausePreis);
  }
  for (const ISumTabEntry* const kopie : m_bleibende) {
    ISumTabEntry* const zeile = m_sumTab->pFindKey(kopie->GetKid());
    if (!zeile || !zeile->CopyFrom(kopie))
      return YFail(GetError(), L"ERF_ERR_SUMTABENTRY_NOT_FOUND",
                   {kopie->ClassName(), Y_LumoHelper::GetSumTabEntryIdentification(kopie)});
  }
  const Y_MultiState modes = m_sumTab->GetModes();  // the sums are renewed once, at the end
  // Hooks and sums are off only during the removal. The old modes must be back before
  // UpdatePositionsSummen, which brings the totals in line with the new prices and the remaining
  // lines.
  m_sumTab->SetMode(Y_SumTab::OhneEntryHooks | Y_SumTab::OhneSummenAktualisierung);
  m_sumTab->EntferneAlle([&](const ISumTabEntry& zeile) { return m_verrechnete.pFind(zeile.GetKid()); });
  m_sumTab->SetModes(modes);
  return m_sumTab->UpdatePositionsSummen(GetPosTab(), GetError());
}
