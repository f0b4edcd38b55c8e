// The record of a document, in all its versions since the third. Each kind stores its own behind it.
#include "lumo/agreements/YGeaendertePositionen.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegTeil.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YAlteAnforderung.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YStammdaten.h"

namespace {
// Storing and loading both run through Fields, so they keep one order of values. A value that came
// later names the version it came with; an older record gets it from the process or from a fixed
// beginning before its turn comes. Whoever adds a field raises currentVersion and gives the field
// that number, or records already stored are read out of step. States that need renewing are only
// marked while reading; LoadFromArchive renews them at the end.
constexpr int oldestVersion = 3, currentVersion = 37;

// Reads values that no member keeps any more, so that the next field starts at its right place in
// the record.
template <class Value>
void Skip(Y_Fields& f, int count = 1) {
  for (Value value; count > 0; --count) f({}, value);
}

// These two marks once belonged to the process.
void RenamePartnerMarks(Y_MultiLanguageRTFText& text) {
  // NP_VORGANG\KUNDEN_UMST_ID becomes NP_GP\KUNDEN_UMST_ID, for example. A text without the old
  // mark is not touched.
  for (const Y_LStringW& mark : {Y_LStringW(L"KUNDEN_UMST_ID"), Y_LStringW(L"KUNDEN_KONTO_FIBU")})
    if (const Y_LStringW old = L"NP_VORGANG\\" + mark; Y_YappfwModulHelper::ContainsFieldsInRTF(text, {old}))
      Y_YappfwModulHelper::ReplaceFieldInRTF(text, old, L"NP_GP\\" + mark);
}
}  // namespace

int Y_Beleg::ArchiveSize(Y_ArchiveInfo* info) const { return YArchiveSize(*this, info); }

void Y_Beleg::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  const_cast<Y_Beleg*>(this)->Fields(f);                  // only names the fields
  // A pass that only counts must leave the mark standing for the one that stores.
  if (!archive.IsCounting()) m_hasLegacyTermine = false;  // the new record has none: the host's dates count
}

// A document already in a process keeps the id it had there; the id from the record holds only for
// one outside. Both are asked before Fields overwrites the members. The states are renewed only
// once the last field is in, and YBeginBerechnetes needs a complete document.
void Y_Beleg::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  const Y_ID kid = m_kid;
  const bool imVorgang = IsInVorgang();
  Y_Fields f = Y_Fields::FromArchive(archive);
  Fields(f);
  if (imVorgang) KeepId(kid);
  RenewGeladenenStatus(!f.HasFailed());
  if (!f.HasFailed()) YBeginBerechnetes(*this);
}

// Takes the mark back first, even after a failed load, so that it cannot set off a renewal at the
// next one. For VeraltetBisAufDatum the date from the record is put back, whatever
// AktualisiereStatusDaten made of it.
void Y_Beleg::RenewGeladenenStatus(bool ganzGeladen) {
  const Status status = std::exchange(m_geladenerStatus, Status::Aktuell);
  if (status == Status::Aktuell || !ganzGeladen) return;
  const X_Date datum = m_uebernahmeDatum;
  AktualisiereStatusDaten();
  if (status == Status::VeraltetBisAufDatum) m_uebernahmeDatum = datum;
}

// The greater enumerator wins, so a second call can raise the mark but not lower it. The order of
// the enumerators in Status therefore matters.
void Y_Beleg::SetStatusVeraltet(bool behalteDatum) {
  m_geladenerStatus = std::max(m_geladenerStatus, behalteDatum ? Status::VeraltetBisAufDatum : Status::Veraltet);
}

void Y_Beleg::Fields(Y_Fields& f) {
  const int version = f.Version(ClassName(), currentVersion, f.Free, oldestVersion);
  if (version == 0) return;
  // Comes before the fields, so that whatever the record does have wins over the process. At
  // version 20 the addresses and the sales area are taken from the process, while the currencies,
  // stored since 17, are read.
  if (version < currentVersion) TakeFehlendesVomVorgang(version);
  HeaderFields(f, version);
  StatusFields(f, version);
  KonditionsFields(f, version);
  if (version < 23) AlteTerminFields(f, version);
  f({}, m_anschrift);
  f({}, m_rechnungsAnschrift, 22);
  f({}, m_lieferAnschrift, 22);
  f({}, m_itKontakte);
  // Only versions 9 to 24 have the settings at this place. From 25 on PartFields reads them as a
  // part.
  if (version >= 9 && version < 25) {
    m_einstellungen = nullptr;
    f({}, *GetEinstellungsDaten());
  }
  f({}, m_vortext);
  f({}, m_nachtext);
  f({}, m_notiz);
  // Each text has its own limit: at version 29 only m_nachtext still needs the new marks.
  if (version < 29) RenamePartnerMarks(m_vortext);
  if (version < 30) RenamePartnerMarks(m_nachtext);
  // The place in the record follows these lines, not the version numbers. A record of version 35
  // goes from m_vorgaengerIds straight on to m_backup.
  f({}, m_vorgaengerIds, 13);
  f({}, m_stkZahl, 36);
  f({}, m_zaehler, 36);
  f({}, m_activities, 37);
  f({}, m_backup, 33);
  PartFields(f, version);

  // The other kinds know from their own version whether they have counted their pieces.
  const Y_AtVKBelegArt art = GetBelegArt();
  // Sets only the mark. The renewal waits for LoadFromArchive and leaves m_uebernahmeDatum as it
  // was read.
  if (version < 36 && !art.IsValidRechnung() && !art.IstLv() && !art.IstLieferschein()) SetStatusVeraltet(true);
}

void Y_Beleg::TakeFehlendesVomVorgang(int version) {
  if (version < 15) m_belegTextSchemaId = Y_UC_BelegTextSchema::GetSystemBelegTextSchemaID();
  if (version < 21) m_gp.SetKid(GetVorgangsGpId());
  // Versions 4 to 6 stored only the VAT system, which KonditionsFields reads into these emptied
  // settings. Version 3 lacks even that and takes the settings of the process, if there is one.
  if (version < 7) m_mwst.SetEmpty();
  if (!m_vorgang) return;
  if (version < 4) m_mwst = m_vorgang->GetMwstSettings();
  if (version < 17) {
    m_mandantenWaehrung = m_vorgang->GetMandantenWaehrung();
    m_gpWaehrung = m_vorgang->GetGpWaehrung();
  }
  if (version < 22) {
    m_rechnungsAnschrift = m_vorgang->GetRechnungsAnschrift();
    m_lieferAnschrift = m_vorgang->GetLieferAnschrift();
  }
  if (version < 24) m_vertriebsGebietId = m_vorgang->GetVertriebsgebietId();
}

void Y_Beleg::HeaderFields(Y_Fields& f, int version) {
  f({}, m_kid);
  f({}, m_mandantenWaehrung, 17);
  f({}, m_gpWaehrung, 17);
  f({}, m_bearbeiterId);
  f({}, m_nummer);
  f({}, m_bearbeiterName);
  f({}, m_bezeichnung);
  f({}, m_extSysKey, 35);
  f({}, m_erfassungsDatum);
  f({}, m_belegDatum);
  f({}, m_erloesKontoId);
  f({}, m_kostenStelleId);
  f({}, m_posTextSchemaId, 6);
  f({}, m_belegTextSchemaId, 15);
  f({}, m_vertriebsGebietId, 24);
  f({}, m_zweiteReferenzId, 19);
  // Starts from the present partner, so that a record before version 21 hands back the one that
  // TakeFehlendesVomVorgang has just set.
  Y_ID gp = m_gp.GetKid().ToKid();
  f({}, gp, 21);
  if (f.IsLoading()) m_gp.SetKid(gp.IsValid() ? X_Id(gp) : X_Id());
  if (version < 10) Skip<X_Id>(f, 2);
  f({}, m_uebernahmeDatum);
  // Three dates in versions 3 and 4, two in 5 to 9.
  if (version < 10) Skip<X_Date>(f, version < 5 ? 3 : 2);
}

void Y_Beleg::BeginStatus() {
  m_baStatus = Y_AtBAStatus::NichtAnBaUebergeben();
  m_lieferStatus = Y_AtLieferStatus::NichtGeliefert();
  m_vertragStatus = Y_AtVertragStatus::NichtAnVertragUebergeben();
  m_betriebsStatus = Y_AtBetriebsStatus::NichtAufbereitet();
  m_abrechnungsStatus = Y_AtAbrechnungStatus::NichtBerechnet();
  m_gutschriftsStatus = Y_AtGutschriftsStatus::NichtGutgeschrieben();
  m_uebernahmeStatus = Y_AtBelegUebernahmeStatus::Erfasst();
}

void Y_Beleg::StatusFields(Y_Fields& f, int version) {
  // A state younger than the record is not read and needs a beginning. At version 12 these are
  // m_baStatus, m_vertragStatus, m_abrechnungsStatus and m_gutschriftsStatus.
  if (f.IsLoading()) BeginStatus();
  if (version < 10) {
    Y_LStringW belegStatus;
    f({}, belegStatus);
    m_uebernahmeStatus = Y_AtBelegUebernahmeStatus::ConvertFromBelegStatus(belegStatus);
    Skip<Y_LStringW>(f, version < 8 ? 3 : 2);
  }
  // One that is not known any more is counted anew.
  const auto status = [&](IEnum& wert, int since = oldestVersion) {
    // Filled with the present value first, so that a state the record lacks is merely set to
    // itself.
    Y_LStringW key = wert.Get();
    f({}, key, since);
    if (!f.IsLoading() || wert.Set(key)) return;
    YGetActiveErrorHandler().HandleHint(L"YCORE_ERR_XVALUE_FORMAT", {wert.ClassName(), YExcerpt(key)});
    SetStatusVeraltet(true);
  };
  status(m_baStatus, 14);
  status(m_lieferStatus);
  status(m_vertragStatus, 32);
  status(m_betriebsStatus, 11);
  status(m_abrechnungsStatus, 20);
  status(m_gutschriftsStatus, 26);
  status(m_uebernahmeStatus, 10);
}

void Y_Beleg::KonditionsFields(Y_Fields& f, int version) {
  f({}, m_rabatt, 34);
  if (version < 34) {
    f({}, m_rabatt.GetRabattSchema());
    m_rabatt.SetKdRabBerechnungsArt(Y_AtKdRabBerechnungsArt::QuendKundenRabatt());
  }
  f({}, m_kalkSchema);
  if (version < 28) m_einsatzEmpfehlung.Reset();
  // Version 27 alone holds the requirement in its older form; anything earlier leaves it reset.
  if (version == 27) YLoadAlteAnforderung(f, m_einsatzEmpfehlung);
  f({}, m_einsatzEmpfehlung, 28);
  if (version < 31) m_waermeschutz = Y_Menge(Y_KonstruktionsAnforderung::GetWaermeschutzEinheit());
  YFieldInEinheit(f, m_waermeschutz, Y_KonstruktionsAnforderung::GetWaermeschutzEinheit(), 31);
  f({}, m_objektKalkulation, 18);
  f({}, m_mwst, 7);
  if (version >= 4 && version < 7) f({}, m_mwst.GetMwstSystem());  // all that there was
}

// Since version 23 the host keeps the dates.
void Y_Beleg::AlteTerminFields(Y_Fields& f, int version) {
  Y_BelegTerminListe termine;
  f({}, termine, 16);
  // Versions 3 and 4 store none of the three, 5 to 11 lack the price date. A missing one enters
  // the list as a default Y_Termin.
  if (version < 16) {
    Y_Termin lieferung, montage, verkaufsPreis;
    f({}, lieferung, 5);
    f({}, montage, 5);
    f({}, verkaufsPreis, 12);
    termine.SetLieferTermin(lieferung);
    termine.SetMontageTermin(montage);
    termine.SetVerkaufsPreisTermin(verkaufsPreis);
  }
  SetPlanungsDatenIntern(termine);
  m_hasLegacyTermine = true;
}

void Y_Beleg::PartFields(Y_Fields& f, int version) {
  if (version >= 25) YTeilField(f, m_einstellungen, this);
  YTeilField(f, m_posTab, this);
  YTeilField(f, m_sumTab, this);

  // A payment is stored as a flag, its class name and then its own record. Loading needs the name
  // first, to create the object that reads the rest; without the flag, or after a failure,
  // m_zahlung is emptied.
  bool present = m_zahlung != nullptr;
  f({}, present);
  Y_LStringW className = m_zahlung ? m_zahlung->ClassName() : Y_LStringW();
  if (present) f({}, className);
  if (f.IsLoading())
    YErsetze(m_zahlung, present && !f.HasFailed() ? Y_Zahlung::CreateZahlungByClassName(className, this) : nullptr);
  if (m_zahlung) {
    f({}, *m_zahlung);
  } else if (present && !f.HasFailed()) {  // nobody knows where its record ends
    YReportError(L"ERF_ERR_ZAHLUNG_IMPORT_FAILED", {YExcerpt(className)});
    // The failure also keeps LoadFromArchive from renewing states on a document read only in part.
    f.Fail();
  }
}
