/*
 * Shares the work of lines that take off what an earlier document billed. It translates the VAT
 * keys of that document into ones the company supports now, keeps the deducted amount as a
 * negative surcharge, and passes requests for text fields on to that document. The DirtyText state
 * decides whether the text is still due, and both generating and loading act on it.
 */
#include "lumo/totalstable/YBelegAbzugZeile.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totalstable/YSumTabEntryTextManager.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"

bool Y_BelegAbzugZeile::SetZuschlagProzentTo(const Y_Prozent&) { return Verboten(); }

const Y_ID& Y_BelegAbzugZeile::GetEigenenMwstKey() const {
  const Y_MwstSettings* const mwst = GetMwstSettings();
  // Without VAT settings, or while they still support the billed key, that key is returned
  // unchanged. Only a key no longer supported is replaced, and the rate helps to choose the
  // replacement.
  const bool ersetzt = mwst && !mwst->SupportsMwstKey(GetIdMwstKey());
  return ersetzt ? mwst->GetEigenenMwstKey(GetIdMwstKey(), GetBerechnetenSatz()) : GetIdMwstKey();
}

Y_NettoSummenListe Y_BelegAbzugZeile::WithEigenenMwstKeys(Y_NettoSummenListe netto) const {
  const Y_MwstSettings& mwst = *GetMwstSettings();
  for (Y_NettoSummenListEntry& summe : netto) {
    // Entries under other first keys pass through unchanged. The second key is handled on its own,
    // so one entry can have either key replaced, or both.
    if (summe.IdMwst == GetIdMwstKey()) summe.IdMwst = GetEigenenMwstKey();
    if (Y_KidFactory::IsKidOfEntry(summe.IdMwst2) && !mwst.SupportsMwstKey(summe.IdMwst2))
      summe.IdMwst2 = mwst.GetDefaultMWSTKey2ID();  // as that of the positions
  }
  return netto;
}

void Y_BelegAbzugZeile::SetAbzug(Y_LumoAnsicht ansicht, Y_Currency betrag) {
  // Negated before rounding, so an amount of 100.00 becomes a surcharge of -100.00. The other view
  // is not touched, so each needs its own call.
  m_betraege[ansicht].Zuschlag = Runde(ansicht, -betrag);
}

bool Y_BelegAbzugZeile::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                           Y_FieldContainerInfo* info) const {
  const IBeleg* beleg = GetReferenzBeleg();
  // Of the caller's info only the format context is taken over. The VAT key is set to the billed
  // one, not the replacement, because the earlier document knows its sums under that key.
  Y_MwstSettingsFieldContainerInfo mitKey(info ? info->GetFormatContext() : nullptr);
  mitKey.SetMwstKey(GetIdMwstKey());
  return beleg && beleg->FillFieldContainer(key, item, &mitKey);
}

bool Y_BelegAbzugZeile::MakeLangText(Y_SumTabEntryTextManager&& manager, Y_MultiLanguageRTFText& text) {
  return manager.AktualisiereLangText(text) || YReportError(manager.GetError());
}

// The base marks the text as written: when the company has no words for it, that is reported once, not at every look.
// It stays due while the deducted document cannot be read.
bool Y_BelegAbzugZeile::AktualisiereLangText() {
  // Opened before the text is generated, so that AreComplete() below can speak for the reads made
  // meanwhile. If the base call fails, the && leaves m_druckText as it is.
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  const bool ok = Y_SumTabEntry::AktualisiereLangText() && GetStdDruckText(m_druckText);
  if (!answers.AreComplete()) m_dirty.SetState(DirtyText);
  return ok;
}

void Y_BelegAbzugZeile::Fields(Y_Fields& f) {
  Y_SumTabEntry::Fields(f);
  if (f.IsLoading()) m_dirty.ResetState(DirtyText);  // a stored document keeps its words
}

Y_SumTabEntry::Zellen Y_BelegAbzugZeile::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SumTabEntry::GetZellen(ansicht);
  zellen.Prozent = 0;
  zellen.Negativ = false;
  zellen.ProzentMode = zellen.VorzeichenMode = Leer;
  return zellen;
}
