/*
 * Bills a share of some pieces of an order position in a down payment. The sums of one whole piece
 * are taken from the position into m_ganz, and AktualisierePreisDaten derives the billed amounts
 * from them, so changes of share, pieces and VAT keys all end there. SetPositionRef also archives
 * the position, against which the order's present state can later be compared. The row's table
 * leads to the document, which supplies currencies and VAT settings.
 */
#include "lumo/deductions/YAbzPosEntry.h"

#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/settlement/YPosTabGpPreisAktualisierer.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YPosTabSummenErsteller.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YException.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

namespace {

// The share is taken of the sum, and rounded once; the entries are then made to add up to it.
template <class Liste, class Betrag>
void Reduce(Liste& summen, Betrag betrag, const Y_Prozent& anteil, const Y_Waehrung* waehrung) {
  // At 100 per cent the amounts stay exactly as they are, without any rounding.
  if (summen.IsEmpty() || anteil == Y_Prozent(100.0)) return;
  Y_ZielwertController teile(waehrung);
  teile.SetProzent(anteil.GetValue() - 100);
  for (const auto& summe : summen) teile.AddTail(summe.*betrag);
  const Y_Currency ganz = teile.GetSumme();
  // With two decimals, entries of 0.05 and 0.05 at 50 per cent have the sum 0.10 and the target
  // 0.05, so -0.05 is spread over them. Rounding each entry alone could give 0.03 twice, which is
  // 0.06.
  teile.VerrechneBetrag(Y_Preis(ganz.ToDouble() * anteil.GetValue() * 0.01, waehrung).GetValue() - ganz);
  for (std::size_t i = 0; i < summen.size(); ++i) summen[i].*betrag = teile[i];
}

// What the order's sums hold of it. A stored variant does not find its window, and so is asked only for its own kind.
Y_Currency GetGesamtPreis(IPositionEntry& position) {
  if (YIsUnerwuenscht(position, false, false)) return {};
  const auto preis =
      Y_PositionsPreis::CreateOhneOptionen(position, Y_LumoAnsicht::Mandant(), Y_PositionsPreis::Default());
  return preis ? Y_Currency(preis->GetGesamtPreis()) : Y_Currency();
}

}  // namespace

// ---- The order position

bool Y_AbzPosEntry::DetermineSummen(IPositionEntry& position, const IBeleg* auftrag, Y_JeAnsicht<Summen>& ganz,
                                    Y_Error& error) {
  // The sums are for one piece, since the number billed is multiplied in later. The result is
  // filled only after success.
  Y_PosTabSummenErsteller summen(Y_PosTabSummenErsteller::EinStueck | Y_PosTabSummenErsteller::MitSummiertemZubehoer);
  if (!summen.DoWork(&position, auftrag)) return YFail(error, summen.GetError());
  for (const Ansicht ansicht : y_beideAnsichten)
    ganz[ansicht] = {summen.GetPositionsNettoSummen(ansicht), summen.GetDienstleistungsNettoSummen(ansicht),
                     summen.GetRabattSummen(ansicht)};
  return true;
}

bool Y_AbzPosEntry::SetPositionRef(IPositionEntry* position, Y_Error& error) {
  if (!position || !GetAbzTab()) return false;
  // Asked before anything is changed, because without a rate for the position's key there would be
  // no gross amount.
  if (Y_Prozent satz; !Y_BelegManager::GetResultingMwstProzent(GetMwstSettings(), position->GetIdMwstKey(), satz))
    return YFail(error, L"ERF_ERR_MWST_SETTINGS_NOT_SUPPORTED", {GetMwstKurzBez(position->GetIdMwstKey())});
  const IBeleg* const auftrag = position->GetBeleg();
  Y_JeAnsicht<Summen> ganz;
  if (!DetermineSummen(*position, auftrag, ganz, error)) return false;
  // If the order has got another rate since, the partner's prices are those that the final invoice will have.
  if (auftrag && *GetGpWaehrungIntern() != auftrag->GetGpWaehrung()) {
    // The copy belongs to the position table of this document, and only the copy is repriced, so
    // the order's position stays untouched. Just the partner's sums are taken from it; the
    // company's remain those of the order.
    const auto kopie = position->CreateCopy(GetBeleg()->GetPositionsDaten());
    Y_PosTabGpPreisAktualisierer preise;
    Y_JeAnsicht<Summen> umgerechnet;
    if (!kopie->Visit(preise)) return YFail(error, preise.GetError());
    if (!DetermineSummen(*kopie, auftrag, umgerechnet, error)) return false;
    ganz.Gp = umgerechnet.Gp;
  }
  // The customer's rebate is already in these prices. Their entries are marked as not eligible, so
  // that it does not come off a second time.
  if (auftrag && YIsKundenRabattImPreis(*auftrag, *GetBeleg(), *GetBeleg()->GetSummenDaten()))
    for (const Ansicht ansicht : y_beideAnsichten)
      for (Y_NettoSummenListe* const summen : {&ganz[ansicht].Netto, &ganz[ansicht].Dienst})
        for (Y_NettoSummenListEntry& summe : *summen) summe.KdRabFaehig = false;

  // The checks that can refuse the position lie above, and they work on local sums, so a refusal
  // leaves the row as it was.
  TakeDescriptionFrom(*position);
  SetMwstId(position->GetIdMwstKey());
  // Has to stand before AktualisiereMwst, which resolves the keys inside these sums and then
  // calculates the amounts from them.
  m_ganz = std::move(ganz);
  Y_Error hinweise;  // an accessory may have another key
  AktualisiereMwst(auftrag ? Y_BelegManager::GetUngewaehltenMwstKey2(auftrag->GetMwstSettings()) : Y_ID(), hinweise);
  YGetActiveErrorHandler().HandleHints(hinweise);
  StorePositionData(*position);
  return true;
}

bool Y_AbzPosEntry::UpdatePositionRef(Y_Error& error) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  if (IPositionEntry* position = GetLvPosition()) return SetPositionRef(position, error);
  // The result is false in either case, but the position is reported as not found only if the
  // answers are complete.
  return answers.AreComplete(error) && YFail(error, L"ERF_ERR_VORG_POS_NOT_FOUND");
}

void Y_AbzPosEntry::TakeDescriptionFrom(IPositionEntry& position) {
  SetKurzBez(position.GetKurzBez());
  SetMultiLanguageLangBez(position.GetMultiLanguageLangText());
  m_ArtikelNr = position.GetArtikelNr();
  m_PosType = position.ClassName();
  m_PosNbr = position.GetPosNbr().ToString();
  m_PosNbrArchitekt = position.GetPosNbrArchitekt().ToString();
  m_menge = position.GetMenge();
  Y_Menge breite, hoehe;
  if (!position.GetArtikelMenge().GetPreisTabellenZugriffsMasse(breite, hoehe)) return;  // it keeps its last
  m_Breite = breite.GetValue();
  m_Hoehe = hoehe.GetValue();
}

void Y_AbzPosEntry::StorePositionData(const IPositionEntry& position) {
  Y_Archive archive;
  // The class name goes first because the factory needs it to make the right kind of position
  // before the rest is loaded. GetPositionData reads in the same order.
  position.ClassName().StoreToArchive(archive);
  position.StoreToArchive(archive);
  m_positionData = *archive.LoadBytes(archive.Bufsize());  // without the room to grow: there are many rows
}

// Builds a new object on each call, which the caller owns. Null means that no position was stored,
// that there is no document, or that the stored data cannot be read.
std::unique_ptr<IPositionEntry> Y_AbzPosEntry::GetPositionData() const try {
  if (!HasPositionRef() || !GetBeleg()) return nullptr;
  Y_Archive archive(m_positionData);
  auto position = Y_PosTabEntryFactory::CreatePositionFromArchive(GetBeleg()->GetPositionsDaten(), archive);
  if (position) position->LoadFromArchive(archive);
  // Damage is asked for after loading, when the whole record has been read.
  return archive.IsDamaged() ? nullptr : std::move(position);
} catch (const Y_InfoException&) {  // a unit is gone, say
  return nullptr;
}

bool Y_AbzPosEntry::IsDifferentFromVorgPos() const {
  IPositionEntry* jetzt = GetLvPosition();
  const std::unique_ptr<IPositionEntry> damals = jetzt ? GetPositionData() : nullptr;
  // Where the order's position is gone or the stored one cannot be restored, there is nothing to
  // compare, and the row counts as unchanged.
  if (!damals) return false;
  if (GetGesamtPreis(*damals) != GetGesamtPreis(*jetzt)) return true;
  Y_JeAnsicht<Summen> ganz;  // with the accessories that a sum prices
  // A failed determination also counts as no difference, and its error is dropped.
  return DetermineSummen(*jetzt, jetzt->GetBeleg(), ganz, NoError()) &&
         ganz.Mandant.Netto.GetNettoSumme() != GetPosEinzelPreis(Ansicht::Mandant());
}

Y_Currency Y_AbzPosEntry::GetAntPosGesamtPreisOhneSummierte() const {
  const std::unique_ptr<IPositionEntry> damals = GetPositionData();
  if (!damals || damals->GetStueck() < 1) return GetAntPosGesamtPreis(Ansicht::Mandant());
  const double jeStueck = GetGesamtPreis(*damals).ToDouble() / damals->GetStueck();
  // If the stored position cost 1000.00 for 4 pieces, one costs 250. Two pieces at 30 per cent
  // then give 250 * 2 * 30 * 0.01 = 150.00, rounded only at this point.
  return Y_Preis(jeStueck * m_stueck * m_anteil.GetValue() * 0.01, GetMandantenWaehrungIntern()).GetValue();
}

// Goes from the document by way of its process to the earlier document and its table, anew on each
// call. Any missing step gives null, so callers must expect the position to be gone.
IPositionEntry* Y_AbzPosEntry::GetLvPosition() const {
  const Y_VkVorgang* vorgang = GetBeleg() ? GetBeleg()->GetVorgang() : nullptr;
  const IBeleg* herkunft = vorgang ? vorgang->GetBeleg(GetVorgaengerBelegId()) : nullptr;
  const Y_PosTab* positionen = herkunft ? herkunft->GetPositionsDaten() : nullptr;
  return positionen ? positionen->pFindPosition(GetVorgaengerPosId()) : nullptr;
}

int Y_AbzPosEntry::GetLvStueck() const {
  const IPositionEntry* position = GetLvPosition();
  return position ? position->GetStueck() : 0;
}

Y_Menge Y_AbzPosEntry::GetLvMenge() const {
  const IPositionEntry* position = GetLvPosition();
  return position ? position->GetMenge() : Y_Menge();
}

Y_PictureHolder Y_AbzPosEntry::GetLvPicture() const {
  const IPositionEntry* position = GetLvPosition();
  return position ? position->GetPicture() : Y_PictureHolder();
}

Y_AbzPosEntry* Y_AbzPosEntry::GetVorgAbzPosition() const {
  return GetVorgAbzPosition(GetAbzTab() ? GetAbzTab()->GetVorige() : nullptr);
}

Y_AbzPosEntry* Y_AbzPosEntry::GetVorgAbzPosition(const Y_AbzTab* vorige) const {
  // The origin noted in the status identifies the row in the previous table. A row of another kind
  // there yields null.
  IAbzTabEntry* zeile = vorige && GetPosState() ? vorige->pFindZeile(GetPosState()->GetHerkunft()) : nullptr;
  return zeile ? zeile->GetAbzPosEntry() : nullptr;
}

// ---- VAT

void Y_AbzPosEntry::HintAtSeveralMwstKeys() const {
  Y_Kid_Set keys;
  // The row can answer with one key only, so both getters below give this hint when the position's
  // sums contain several.
  m_ganz.Mandant.Netto.GetContainedMwstKeys(keys);
  if (keys.Anzahl() > 1 || IsDoppel()) YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ABZPOS_X_MWSTKEY");
}

const Y_ID& Y_AbzPosEntry::GetMwstId() const {
  HintAtSeveralMwstKeys();
  return Y_AbzTabEntry::GetMwstId();
}

Y_Prozent Y_AbzPosEntry::GetMwstPrz() const {
  HintAtSeveralMwstKeys();
  return Y_AbzTabEntry::GetMwstPrz();
}

// The rate follows from the key. AktualisiereMwst therefore names the base class when it stores
// one, as a plain call would end here.
void Y_AbzPosEntry::SetMwstPrz(const Y_Prozent&) { YForbiddenCall(); }
void Y_AbzPosEntry::SetMwstIdKey(const Y_ID&) { YForbiddenCall(); }

void Y_AbzPosEntry::AktualisiereMwst(const Y_ID& keinZweiter, Y_Error& hinweise) {
  const auto resolve = [&](Y_ID& key, Y_ID& key2, Y_Error& error) {
    // A second key that was not selected in the order is replaced by the id for no entry before
    // the keys are resolved.
    if (key2 == keinZweiter) key2 = Y_KidFactory::GetKidKeinenEintrag();
    Y_BelegManager::GetResultingMwstSettings(GetMwstSettings(), key, key2, error);
  };
  for (Summen* const summen : {&m_ganz.Mandant, &m_ganz.Gp})  // with the same keys: the first list tells of them
    for (Y_NettoSummenListe* const liste : {&summen->Netto, &summen->Dienst})
      for (Y_NettoSummenListEntry& summe : *liste)
        resolve(summe.IdMwst, summe.IdMwst2, liste == &m_ganz.Mandant.Netto ? hinweise : NoError());
  // Read from the base class, since the row's own getter would raise the hint about several keys.
  Y_ID key = Y_AbzTabEntry::GetMwstId(), key2;
  resolve(key, key2, NoError());
  SetMwstId(key);
  Y_Prozent satz;
  // If no rate is found, the previous one stays.
  if (Y_BelegManager::GetResultingMwstProzent(GetMwstSettings(), key, satz)) Y_AbzTabEntry::SetMwstPrz(satz);
  // Comes last because the gross amounts depend on the keys resolved above.
  AktualisierePreisDaten();
}

// ---- Amounts

void Y_AbzPosEntry::SetBetrag(Y_Currency Y_AbzBetraege::*, const Y_JeAnsicht<Y_Currency>&) { YForbiddenCall(); }

bool Y_AbzPosEntry::SetAbrechnungsAnteil(const Y_Prozent& anteil) {
  // The new share is stored in any case, but the amounts are recalculated only if it differs from
  // the old one.
  if (std::exchange(m_anteil, anteil) != anteil) AktualisierePreisDaten();
  return true;
}

bool Y_AbzPosEntry::ChangeStateTo(std::unique_ptr<Y_PositionsStatus> status) {
  if (!Y_AbzTabEntry::ChangeStateTo(std::move(status))) return false;
  // The number of pieces is a copy from the status, renewed only once the base class has accepted
  // the new one.
  m_stueck = GetPosState()->GetStueckZahl();
  AktualisierePreisDaten();
  return true;
}

Y_Prozent Y_AbzPosEntry::GetUebernahmeGrad() const {
  const int alle = GetLvStueck();
  // An order position that is gone counts as 0 pieces, and the test keeps that from becoming a
  // division by zero.
  return alle == 0 ? 0.0 : double(m_stueck) / alle;
}

void Y_AbzPosEntry::AktualisierePreisDaten() {
  if (!GetBeleg()) return;  // it has the currencies and the rates
  // While both currencies are equal, the company's amounts count for both.
  const bool eineWaehrung = *GetGpWaehrungIntern() == *GetMandantenWaehrungIntern();
  Y_JeAnsicht<Summen> anteilig{.Gp = eineWaehrung ? m_ganz.Mandant : m_ganz.Gp, .Mandant = m_ganz.Mandant};
  for (const Ansicht ansicht : y_beideAnsichten) {
    const Y_Waehrung* waehrung = GetWaehrungIntern(ansicht);
    Summen& summen = anteilig[ansicht];
    // The share is taken of one piece and rounded before the pieces are multiplied in, so every
    // piece is billed alike. A piece of 10.01 at 30 per cent gives 3.00 and ten of them 30.00,
    // whereas 30 per cent of 100.10 would be 30.03.
    Reduce(summen.Netto, &Y_NettoSummenListEntry::NettoSumme, m_anteil, waehrung);
    Reduce(summen.Dienst, &Y_NettoSummenListEntry::NettoSumme, m_anteil, waehrung);
    Reduce(summen.Rabatt, &Y_RabattSummenListEntry::NettoSumme, m_anteil, waehrung);
    Reduce(summen.Rabatt, &Y_RabattSummenListEntry::NettoSummeUnrabattiert, m_anteil, waehrung);

    // Mal works on copies, so the sums handed to SetAnteilig at the end are still those of one
    // piece.
    const Y_NettoSummenListe netto = Mal(summen.Netto, m_stueck), dienst = Mal(summen.Dienst, m_stueck);
    Y_AbzBetraege betraege{.NettoBetrag = netto.GetNettoSumme(),
                           .SkontofaehigenNettoBetrag = netto.GetSkontoFaehigeNettoSumme(),
                           .DienstleistungsAnteilNettoBetrag = dienst.GetNettoSumme()};
    const Y_MwstBerechner mwst(waehrung);  // which tells of a key without rate, and leaves zero
    // Gross amounts come from the entries with their own keys, not from the row's single rate,
    // because accessories may be taxed differently.
    mwst.GetBruttoBetrag(netto, GetMwstSettings(), betraege.BruttoBetrag);
    mwst.GetSkontofaehigenBruttoBetrag(netto, GetMwstSettings(), betraege.SkontofaehigenBruttoBetrag);
    mwst.GetBruttoBetrag(dienst, GetMwstSettings(), betraege.DienstleistungsAnteilBruttoBetrag);
    SetBetraege(ansicht, betraege);
  }
  SetAnteilig(std::move(anteilig));
}

void Y_AbzPosEntry::SetAnteilig(Y_JeAnsicht<Summen> anteilig) {
  // Equal sums are not held twice: an empty m_anteilig means that those in m_ganz apply. This is
  // so at a full share while both currencies are equal and the company's sums match the partner's.
  if (anteilig == m_ganz) m_anteilig.reset();
  else m_anteilig = std::move(anteilig);
}

Y_NettoSummenListe Y_AbzPosEntry::Mal(Y_NettoSummenListe summen, int stueck) {
  for (Y_NettoSummenListEntry& summe : summen) summe.NettoSumme = summe.NettoSumme * stueck;
  return summen;
}

Y_RabattSummenListe Y_AbzPosEntry::Mal(Y_RabattSummenListe summen, int stueck) {
  for (Y_RabattSummenListEntry& summe : summen) {
    // Both sums grow together, so the rebate between them does too: 90 and 100 for one piece
    // become 180 and 200 for two.
    summe.NettoSumme = summe.NettoSumme * stueck;
    summe.NettoSummeUnrabattiert = summe.NettoSummeUnrabattiert * stueck;
  }
  return summen;
}
