#pragma once
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/XDataType.h"
#include "platform/core/YDate.h"
#include "platform/core/YFileName.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YAtBelegTerminArt.h"
#include "platform/trade/YAtVorgangAbrechnungsArt.h"
#include "platform/trade/YItKontakt.h"
#include "platform/trade/YNachtragsText.h"
#include "platform/trade/YStammdatenServer.h"

class Y_BankVerbindung : public Y_Record {
  Y_RECORD(Y_BankVerbindung)
  Y_FIELD(Y_LStringW, Bezeichnung)  // the bank's name
  Y_FIELD(Y_LStringW, KontoNummer)  // IBAN
  Y_FIELD(Y_LStringW, Bic)
  Y_FIELD(X_String, FibuKonto)  // null unless it is the company's
};
using Y_MandantBankVerbindung = Y_BankVerbindung;
using Y_BankVerbindungsListe = Y_ObjArray<Y_BankVerbindung>;

class Y_TerminRegel : public Y_Record {  // how a document date is preset
  Y_RECORD(Y_TerminRegel)
  Y_FLAG(Is, Automatisch)          // set by itself
  Y_FIELD(Y_AtBelegTerminArt, Ab)  // the date from which
  Y_FIELD(int, Tage)               // these days count
};
class IMandant : public Y_Stammsatz {  // the company; GetKurzBez is its text in transfer ids
  Y_RECORD(IMandant)
  Y_FIELD(Y_LStringW, Name)
  Y_FIELD(Y_Anschrift, Anschrift)
  Y_FIELD(Y_ItKontaktListe, ItKontakte)
  Y_FIELD(Y_LStringW, UmstId)
  Y_FIELD(Y_LStringW, SteuerNummer)
  Y_FIELD(Y_LStringW, EoriNummer)
  Y_FIELD(Y_BankVerbindungsListe, BankVerbindungen)
  Y_FIELD(Y_ID, RegionalschemaId)
  const IRegionalschema* GetRegionalschema() const;  // may be null
  Y_FIELD(Y_TerminRegel, GueltigkeitsRegel)          // validity
  Y_FIELD(Y_TerminRegel, NachfassRegel)              // follow-up
  // The calendar: a text of the weekdays on which the company works, Monday is 1; empty: it has no calendar.
  Y_FIELD(Y_LStringW, ArbeitsWochenTage)         // "12345"
  Y_FIELD(Y_ObjArray<Y_Date>, FreieTage)         // holidays
  bool IsArbeitsTag(const Y_Date& datum) const;  // true for no date, and without a calendar
  Y_FIELD(bool, RechnungAnRechnungsAnschrift)
  Y_FIELD(bool, LieferscheinAnLieferAnschrift)
  Y_FIELD(bool, VergleichsKalkulation)
  Y_FIELD(bool, MitGlasSkizzen)
  Y_FIELD(bool, RestGiltAlsBezahlt)
  Y_FIELD(Y_MultiLanguageRTFText, TextAbschlagsZahlung)  // with text marks
  Y_FIELD(Y_MultiLanguageRTFText, TextTeilRechnung)
  // What new processes begin with; the billing kind, once they have a main order
  Y_FIELD(Y_NachtragsTextListe, NachtragsTexte)
  Y_FIELD(Y_AlternativTextListe, AlternativenTexte)
  Y_FIELD(Y_AtVorgangAbrechnungsArt, AbrechnungsArt)  // empty: one partner is billed
  Y_FIELD(bool, MitProjektVerzeichnis)
  Y_FIELD(bool, MitStdUnterVerzeichnissen)
  Y_FIELD(Y_FileName, ProjektStammVerzeichnis)
  Y_FIELD(Y_LStringW, ProjektVerzeichnisMuster)
  Y_FIELD(Y_LStringW, StdUnterVerzeichnisse)  // names separated by ";"
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
};
class Y_UC_Mandanten : public Y_StammdatenServer<IMandant> {
  Y_CLASS(Y_UC_Mandanten)
  using Y_StammdatenServer::Y_StammdatenServer;
  const IMandant* GetMandant() const;  // the company that this process works for; null until it is set
  void SetMandant(const Y_ID& kid) { m_mandant = kid; }

 private:
  Y_ID m_mandant;
};
Y_UC_Mandanten& YGetMandantenServer();
