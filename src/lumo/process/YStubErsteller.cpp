/*
 * Writes a process and its documents as a tree of named items, from which the host keeps its
 * lists. VisitVkVorgang decides whether anything has to be written, calls Write, and takes back
 * the change marks once all went well. Write puts the process item first and then the list of
 * documents, for which VisitBelege chooses the documents and VisitBeleg fills one item each. The
 * derived classes replace Write or VisitBelege to send less or something else. Failures travel up
 * as false, with reasons gathered in m_error, and may leave a partly filled tree in m_root.
 */
#include "lumo/process/YStubErsteller.h"

#include "lumo/crm/YBelegUrBelegDatenErsteller.h"
#include "lumo/documents/YTransferBeleg.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YBelegPlanung.h"
#include "lumo/services/YLumoFreieFelderManager.h"
#include "lumo/totals/YAktiveSummenErsteller.h"
#include "lumo/totals/YBelegSummenErsteller.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YAnswerScope.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
using Item = Y_ExchangeItemClass;
using Summen = Y_BelegSummenErsteller;

// Pairs an item key with the getter of its amount, so that WriteSummen can write a block in a loop
// or leave all its amounts out at once.
struct Summe {
  Y_LStringW key;
  Y_Currency (Summen::*get)() const;
};
constexpr Summe KostenDerPositionen[] = {{L"belegpossummeek", &Summen::GetEk},
                                         {L"belegpossummebasis", &Summen::GetBasis},
                                         {L"belegpossummekalkbasis", &Summen::GetKalkBasis},
                                         {L"belegpossummemat_art", &Summen::GetMatArt},
                                         {L"belegpossummemat_holz", &Summen::GetMatHolz},
                                         {L"belegpossummemat_profile", &Summen::GetMatProfile},
                                         {L"belegpossummemat_anstrich", &Summen::GetMatAnstrich},
                                         {L"belegpossummemat_glas", &Summen::GetMatGlas},
                                         {L"belegpossummemat_fuellung", &Summen::GetMatFuellung},
                                         {L"belegpossummemat_beschlag", &Summen::GetMatBeschlag},
                                         {L"belegpossummemat_beschichtung", &Summen::GetMatBeschichtung},
                                         {L"belegpossummemat_zusteile", &Summen::GetMatZusteile},
                                         {L"belegpossummemat", &Summen::GetMat},
                                         {L"belegpossummematgmk", &Summen::GetMatGmk},
                                         {L"belegpossummefert", &Summen::GetFert},
                                         {L"belegpossummefertgmk", &Summen::GetFertGmk},
                                         {L"belegpossummeherstellzusch", &Summen::GetHerstellZusch},
                                         {L"belegpossummeselbstkostenzusch", &Summen::GetSelbstkostenZusch},
                                         {L"belegpossummeverkaufszusch", &Summen::GetVerkaufsZusch}};
// Kept apart from the block below because a transfer document gets neither these nor the costs,
// but does get net, tax and gross.
constexpr Summe SummenVorNetto[] = {{L"beleg_possum", &Summen::GetPos},
                                    {L"beleg_kdrab", &Summen::GetKdRab},
                                    {L"beleg_sonstzu", &Summen::GetSonstZuschlag},
                                    {L"beleg_sonstab", &Summen::GetSonstAbschlag}};
constexpr Summe SummenAbNetto[] = {
    {L"beleg_netto", &Summen::GetNetto}, {L"beleg_mwst", &Summen::GetMwst}, {L"beleg_brutto", &Summen::GetBrutto}};

// Decides two things in WriteSummen: whether the active sum is calculated, and whether the plain
// document sum is left without an amount.
bool HasAktiveSumme(const Y_AtVKBelegArt& art) { return art.IstAngebot() || art.IstAuftrag() || art.IstHauptAuftrag(); }
// Wider than HasAktiveSumme: a final invoice has costs but no active sum.
bool HasKosten(const Y_AtVKBelegArt& art) {
  return HasAktiveSumme(art) || art.IstRechnung() || art.IstSchlussRechnung();
}

// Cost shares need both a fitting kind and a calculation schema. An invoice without a schema is
// summed with NurSummen, though WriteSummen still writes its cost keys from the getters.
Summen::AtMode GetModeForBelegSummenErsteller(const IBeleg& beleg) {
  return HasKosten(beleg.GetBelegArt()) && beleg.HasKalkulationsSchema() ? Summen::MitKostenAnteilen
                                                                         : Summen::NurSummen;
}

void AddErfasser(Item& item, const IUser* user) {
  item.AddItem(L"erfasser", YGetName(user));
  item.AddItem(L"erfasserid", YGetKid(user));
}

void AddVertriebsGebiet(Item& item, const IVertriebsGebiet* gebiet) {
  item.AddItem(L"vertriebsgebiet_kid", YGetKid(gebiet));
  item.AddItem(L"vertriebsgebiet_key", YGetKurzBez(gebiet));
}

// A missing definition counts as a failure, which the callers pass on, so the whole run returns
// false.
bool AddFreieFelder(Item& item, const Y_FreieBoFelder& felder, const Y_FreieBoFeldDef* def) {
  return def && felder.ToExchangeItem(&item, *def);
}

// The sender's number of the inquiry or the order that the document was made from.
void AddUrBelegNr(const IBeleg& beleg, Item& item) {
  // Nothing noted, nothing found in the process, or an entry that is no incoming transfer
  // document: in these cases the key is left out, and that is no failure.
  if (!beleg.HasTransferBelegNote()) return;
  const Y_TransferBeleg* const eingang = beleg.GetVorgang()->GetTransferBelegByBelegNr(beleg.GetTransferBelegNote());
  if (eingang && eingang->IsInTransferBeleg()) item.AddItem(L"urbelegnr", eingang->GetExterneBelegNr());
}
}  // namespace

Y_StubErsteller::Y_StubErsteller() { m_root.AddVersionEntry(1); }

// ---- The process

// The host stores what it is told: dates that it could not give for a moment would be gone.
bool Y_StubErsteller::VisitVkVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang) return false;
  // Has to exist before Write starts, since AreComplete is asked afterwards about the answers
  // given in between.
  const Y_AnswerScope answers;
  const auto write = [&] { return Write(*vorgang) && answers.AreComplete(m_error); };
  // This way skips the change mark and the check for an intact process, and it leaves all marks as
  // they are.
  if (IsAlwaysWritten()) return write();
  // Nothing changed is a success: the caller gets true and a tree without a process item.
  if (!IsStubDataCreationNeeded(*vorgang)) return true;
  if (!YIsIntakt(*vorgang, m_error)) return false;
  // Forgets the documents of an earlier run, so that the loop below resets just those written now.
  m_written.clear();
  if (!write()) return false;
  // The marks go only after a complete run. After a failure they stay, so the next call writes the
  // same data again, including the partner numbers that depend on HasGpChanged.
  vorgang->SetStubDataAffected(false);
  for (IBeleg* beleg : m_written) beleg->ResetGpChanged();
  return true;
}

// The answer is also kept in the member, because VisitVkVorgang clears the mark on the process
// after a successful run.
bool Y_StubErsteller::IsStubDataCreationNeeded(const Y_VkVorgang& vorgang) {
  m_stubDataNeeded = vorgang.IsStubDataAffected();
  return m_stubDataNeeded;
}

Y_LStringW Y_StubErsteller::GetItemName(const Y_VkVorgang& vorgang) { return vorgang.LowerClassName(); }

// The documents follow only if the process item could be filled; otherwise the list is not even
// created.
bool Y_StubErsteller::Write(Y_VkVorgang& vorgang) {
  return VisitVorgangBasis(vorgang, AddVorgangItem(vorgang)) && WriteBelege(vorgang);
}

bool Y_StubErsteller::VisitVorgangBasis(const Y_VkVorgang& vorgang, Item& item) {
  item.AddItem(L"gpid", vorgang.GetGpId());
  item.AddItem(L"gpnummer", vorgang.GetKundenNummer());
  item.AddItem(L"vorgangid", vorgang.GetKid());
  item.AddItem(L"nknummer", vorgang.GetVorgangsNummer());
  item.AddItem(L"bezeichnung", vorgang.GetBezeichnung(L" "));
  item.AddItem(L"transferid", vorgang.GetTransferNummer());
  item.AddItem(L"erfassungsdatum", vorgang.GetErfassungsDatum());
  item.AddItem(L"abrechnungsart", vorgang.GetAbrechnungsArt().Get());
  AddErfasser(item, vorgang.GetBearbeiter());
  AddVertriebsGebiet(item, vorgang.GetVertriebsGebiet());
  return YAddObject(item, L"anschrift", vorgang.GetAnschrift()) &&
         YAddList(item, L"gpzuordnungen", vorgang.GetGpRelationen());
}

// Replaces the base version completely: no list of documents is written, but the owner and the id
// of the number range are added. GetVorgangsNummer fills nummernkreis, so it must run before nk_id
// is written.
bool Y_StubErstellerVorgangNeu::Write(Y_VkVorgang& vorgang) {
  Item& item = AddVorgangItem(vorgang);
  Y_Nummernkreis nummernkreis;
  if (!VisitVorgangBasis(vorgang, item) || !vorgang.GetVorgangsNummer(nummernkreis)) return false;
  item.AddItem(L"belegart", Y_AtVKDokumentArt::Vorgang().Get());
  item.AddItem(L"ownerid", vorgang.GetGpInfo(false).GetOwnerKid());
  item.AddItem(L"nk_id", nummernkreis.GetKid());
  return true;
}

// Sends the id and the free fields alone, without the common process data.
bool Y_StubErstellerUpdateVorgangFF::Write(Y_VkVorgang& vorgang) {
  Item& item = AddVorgangItem(vorgang);
  item.AddItem(L"vorgangid", vorgang.GetKid());
  return AddFreieFelder(item, vorgang.GetFreieFeldDaten(false),
                        YGetLumoFreieFelderManager().GetFreieFelderDefVorgang());
}

bool Y_StubErstellerVorgangBereinigen::Write(Y_VkVorgang& vorgang) {
  m_root.AddItem(L"purge_vorgang", m_purge);
  const bool ok = Y_StubErsteller::Write(vorgang);
  // The ids are written even when the base version failed, because the call stands before ok in
  // the condition. The result is false all the same.
  return m_kids.ToExchangeItem(&m_root) && ok;
}

// ---- Which documents

bool Y_StubErsteller::WriteBelege(Y_VkVorgang& vorgang) {
  // Points into m_root, which owns the list. VisitBeleg refuses to work until this is set.
  m_belege = &m_root.AddNew<Y_ExchangeItemSequence>(L"belegstubs");
  return VisitBelege(vorgang);
}

// A document that cannot be had intact ends the run with false rather than being skipped, so the
// host does not take a shorter list for the full one.
bool Y_StubErsteller::VisitBelegById(Y_VkVorgang& vorgang, const Y_ID& kid) {
  IBeleg* const beleg = vorgang.GetIntactBeleg(kid, m_error);
  return beleg && VisitBeleg(*beleg);
}

// The references supply just the ids here; the documents themselves come from GetIntactBeleg. The
// first failure stops the loop.
bool Y_StubErsteller::VisitBelege(Y_VkVorgang& vorgang) {
  for (const Y_Ref1To1Beleg* ref : vorgang.GetStatusIterator())
    if (!VisitBelegById(vorgang, ref->GetKid())) return false;
  return true;
}

// Takes the ids in m_kids instead of the whole process. With none the list stays empty and the
// result is true.
bool Y_StubErstellerBelegUpdate::VisitBelege(Y_VkVorgang& vorgang) {
  return std::ranges::all_of(m_kids, [&](const Y_ID& kid) { return VisitBelegById(vorgang, kid); });
}

// Does not pass through VisitBeleg. So its documents do not enter m_written, and their mark for a
// changed partner survives this run for a later one that writes the partner number.
bool Y_StubErstellerBelegUpdateFF::VisitBelege(Y_VkVorgang& vorgang) {
  return std::ranges::all_of(m_kids, [&](const Y_ID& kid) {
    const IBeleg* const beleg = vorgang.GetIntactBeleg(kid, GetError());
    if (!beleg) return false;
    Item& item = m_belege->AddNew<Item>(beleg->LowerClassName());
    item.AddItem(L"belegid", kid);
    item.AddItem(L"belegart", beleg->GetBelegArt().Get());
    item.AddItem(L"nknummer", beleg->GetBelegNummer());
    return AddFreieFelder(item, beleg->GetFreieFeldDaten(false), YGetLumoFreieFelderManager().GetFreieFelderDefBeleg());
  });
}

// Works from the id alone, so the document need not be in the process any more. A null id leaves
// the list empty and still succeeds.
bool Y_StubErstellerBelegLoeschen::VisitBelege(Y_VkVorgang&) {
  if (!m_beleg.IsNull()) m_belege->AddNew<Item>(L"beleg").AddItem(L"belegid", m_beleg);
  return true;
}

// ---- One document

bool Y_StubErsteller::VisitBeleg(IBeleg& beleg) {
  if (!m_belege || !beleg.GetVorgang()) return false;
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  // Left out of the list without a failure, and before m_written is filled, so its marks stay
  // untouched.
  if (art.IstLvAbrechnung()) return true;
  Item& item = m_belege->AddNew<Item>(beleg.LowerClassName());
  m_written.push_back(&beleg);

  // From here on results are collected with &=, so a part that fails does not keep later parts
  // from running and adding their reasons. For example, a main order gets basic data and sums but
  // no original documents, and a production order gets basic data and original documents but no
  // sums.
  bool ok = VisitBelegBasis(beleg, item);
  if (beleg.IsInTransferBeleg()) item.AddItem(L"urbelegnr", beleg.GetExterneBelegNr());
  if (art.IstLieferschein()) {  // of those without sums, only a production order may leave them out
    item.AddItem(L"belegsumme", X_Currency());
    item.AddItem(L"belegsummeaktiv", X_Currency());
  }
  if (!art.IstHauptAuftrag()) ok &= WriteUrBelege(beleg, item);
  if (!art.IstLieferschein() && !art.IstBetriebsAuftrag()) ok &= WriteSummen(beleg, item);
  if (art.IstAngebot() || art.IstAuftrag()) AddUrBelegNr(beleg, item);
  if (art.IstVertrag()) item.AddItem(L"faelligkeitsdatum", beleg.GetVertrag()->GetFaelligkeitsDatum());
  return ok;
}

bool Y_StubErsteller::VisitBelegBasis(const IBeleg& beleg, Item& item) const {
  const Y_VkVorgang& vorgang = *beleg.GetVorgang();
  Y_Nummernkreis nummernkreis;
  // The call fills nummernkreis for nk_id below. Without a number the item stays empty and the
  // document fails at once, unlike the later steps, which are collected in ok.
  if (!beleg.GetBelegNummer(nummernkreis)) return false;
  item.AddItem(L"gpid", beleg.GetGpId());
  // Sent only while the mark is set; VisitVkVorgang clears it after the run has succeeded.
  if (beleg.HasGpChanged()) item.AddItem(L"gpnummer", beleg.GetGpNummer(true));
  item.AddItem(L"belegid", beleg.GetKid());
  item.AddItem(L"belegart", beleg.GetBelegArt().Get());
  // The number range matters for a new document only; an update names the number without it.
  if (IsBelegNeuanlage()) item.AddItem(L"nk_id", nummernkreis.GetKid());
  item.AddItem(L"nknummer", beleg.GetBelegNummer());
  item.AddItem(L"bezeichnung", beleg.GetBezeichnung(L" "));
  item.AddItem(L"beleg_valid", !beleg.HasError());
  item.AddItem(L"beleg_has_imp", beleg.ContainsImportedPositionen());
  item.AddItem(L"erfassungsdatum", beleg.GetErfassungsDatum());
  item.AddItem(L"belegdatum", beleg.GetBelegDatum());
  item.AddItem(L"uebernahmestatus", beleg.GetUebernahmeStatus().Get());
  item.AddItem(L"uebernahmedatum", beleg.GetUebnahmeDatum());
  item.AddItem(L"lieferstatus", beleg.GetLieferStatus().Get());
  item.AddItem(L"betriebsstatus", beleg.GetBetriebsStatus().Get());
  item.AddItem(L"abrechnungsstatus", beleg.GetAbrechnungsStatus().Get());
  item.AddItem(L"vorgangid", vorgang.GetKid());
  item.AddItem(L"vorgangnr", vorgang.GetVorgangsNummer());
  item.AddItem(L"anzahlpositionen", beleg.GetCountPositionen());
  item.AddItem(L"vorgang_gpid", beleg.GetVorgangsGpId());
  item.AddItem(L"gp_different", beleg.HasDifferentGpAssignment());
  item.AddItem(L"abrechnungsart", vorgang.GetAbrechnungsArt().Get());

  int rang = -1;  // without a supplement
  const Y_NachtragsText* nachtrag = nullptr;
  // Sets rang through a reference, so it must stay ahead of the next line, which writes rang. If
  // it finds no supplement to set, -1 goes out.
  item.AddItem(L"nachtrag", beleg.GetLatestNachtragInfos(rang, nachtrag));
  item.AddItem(L"nachtragnr", rang);
  Y_String_Set module;
  // A down payment shows the windows of its order, which may have been deleted.
  const IBeleg* const mitFenstern = beleg.IsAbschlagsZahlung() ? beleg.GetReferenzBeleg() : &beleg;
  // With the order gone mitFenstern is null: ok starts as true and the module names stay empty, so
  // the down payment is still listed. Two modules A and B would be written as A|B.
  bool ok = !mitFenstern || mitFenstern->GetTechnikPosInfos(module);
  item.AddItem(L"tecmodulnames", TokenListToString({module.begin(), module.end()}, L"|"));
  AddVertriebsGebiet(item, beleg.GetVertriebsGebiet());
  AddErfasser(item, beleg.GetBearbeiter());
  item.AddItem(L"berechnungsart", beleg.GetMwstSettings().GetMwstBerechnungsArt().Get());
  item.AddItem(L"doppel", beleg.GetMwstSettings().IsDoppelBerechnungAktiv());

  const Y_BelegPlanung& planung = beleg.GetPlanungsDaten(false);
  ok &= YAddList(item, L"belegtermine", planung.GetTermine());
  if (IsBelegNeuanlage()) ok &= YAddObject(item, L"tourinfo", planung.GetTourInfos());
  if (beleg.SupportsQorvDirection()) item.AddItem(L"qorv_config", planung.GetQorvDirection().Get());
  ok &= YAddObject(item, L"anschrift", beleg.GetAnschrift());
  // The call stands before ok so that the delivery address is written even if an earlier part
  // failed.
  return YAddObject(item, L"lieferanschrift", beleg.GetLieferAnschrift()) && ok;
}

// The invoice that a credit note names may have been deleted. The list has the credit note all the same.
bool Y_StubErsteller::WriteUrBelege(IBeleg& beleg, Item& item) {
  Y_BelegUrBelegDatenErsteller urBelege(&item, Y_BelegUrBelegDatenErsteller::AusHauptAuftrag, nullptr);
  // The second check is asked only if the first step failed. It decides whether that failure may
  // be passed over, and gets m_error for its reasons.
  return urBelege.DoWork(&beleg) || YHatIntakteBezuege(beleg, m_error);
}

// What no later document has taken over. A main order counts only where its buyers are billed.
bool Y_StubErsteller::GetAktiveSumme(IBeleg& beleg, X_Currency& summe) {
  // Set before any return, so a main order that does not count reports this starting amount with
  // success, and a failed calculation leaves it too.
  summe = Y_Currency();
  if (beleg.IsHauptAuftrag() && !beleg.GetVorgang()->GetAbrechnungsArt().IstErwerber()) return true;
  Y_AktiveSummenErsteller aktiv;
  const bool ok = aktiv.DoWork(&beleg);
  if (ok) summe = aktiv.GetAktiveBruttoSumme();
  else m_error.AddTailError(aktiv.GetError());
  return ok;
}

// Runs both calculations even if the first fails, so that m_error gets the reasons of both. The
// items are written in either case, and the result tells whether the amounts hold.
bool Y_StubErsteller::WriteSummen(IBeleg& beleg, Item& item) {
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  X_Currency aktiv;
  const bool aktivOk = !HasAktiveSumme(art) || GetAktiveSumme(beleg, aktiv);
  Summen summen(GetModeForBelegSummenErsteller(beleg), &beleg);
  const bool ok = summen.DoWork();
  if (!ok) m_error.AddTailError(summen.GetError());

  // An unknown block still writes its keys, with a default X_Currency in place of the amount, so
  // the set of keys does not depend on which costs a kind has.
  const auto write = [&](std::span<const Summe> block, bool known) {
    for (const Summe& summe : block) item.AddItem(summe.key, known ? X_Currency((summen.*summe.get)()) : X_Currency());
  };
  // Counted out: a transfer document gets 3 + 2 = 5 keys here, another document 19 + 4 + 3 + 2 =
  // 28.
  if (!beleg.IsTransferBeleg()) {
    write(KostenDerPositionen, HasKosten(art) || art.IstVertrag());  // a contract has the first two
    write(SummenVorNetto, true);
  }
  write(SummenAbNetto, true);
  // For one kind of document at most one of the two sums is filled. An order has its amount in
  // belegsummeaktiv and a default value here; an invoice has the amount to pay here and a default
  // value there.
  item.AddItem(L"belegsumme", HasAktiveSumme(art) ? X_Currency() : X_Currency(summen.GetZahlbetrag()));
  item.AddItem(L"belegsummeaktiv", aktiv);
  return ok && aktivOk;
}
