#pragma once
#include "platform/appfw/YAtWindlastWerte.h"
#include "platform/core/XDataType.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAnschrift.h"

class Y_ERechnungDeExportSettings : public Y_Record {
  Y_RECORD(Y_ERechnungDeExportSettings)
  Y_ERechnungDeExportSettings() : m_KonstruktionsTypCodes(true), m_Verrechnen(true) {}
  Y_FLAG(HasTo, KonstruktionsTypCodes)  // the invoice types of the building trade
  Y_FLAG(HasTo, Verrechnen)             // discounts and surcharges go into the positions
};
class Y_ERechnungItExportSettings : public Y_Record {
  Y_RECORD(Y_ERechnungItExportSettings)
  void Init() { *this = Y_ERechnungItExportSettings(); }  // the defaults
  // The partner's characteristics that hold his recipient code, his tax code, and whether he is a private person.
  Y_FIELD(X_Id, MerkmalForCodiceDestinario)
  Y_FIELD(X_Id, MerkmalForCodiceFiscale)
  Y_FIELD(X_Id, MerkmalForKundePrivato)
  Y_FLAG(Is, KundenAnsicht)  // amounts in the view asked for, else in that of the company
  Y_FLAG(HasTo, Verrechnen)
};
class Y_VekaIpsExportSettings : public Y_Record {  // there are no options yet
  Y_RECORD(Y_VekaIpsExportSettings)
};
class Y_LeistungserklaerungsSettings : public Y_Record {  // who declares the performance of windows, and how
  Y_RECORD(Y_LeistungserklaerungsSettings)
  Y_FIELD(Y_LStringW, Identifikator)
  Y_FIELD(Y_LStringW, Firma)
  Y_FIELD(Y_LStringW, Bevollmaechtigter)
  Y_FIELD(Y_LStringW, SpracheIso)
  Y_FIELD(Y_Anschrift, Anschrift)
  Y_FLAG(Has, BelegBeschreibung)
};
class Y_WindlastSettings : public Y_Record {  // the wind-load classes that constructions must reach
  Y_RECORD(Y_WindlastSettings)
  Y_WindlastSettings();  // no performance determined
  Y_WindlastSettings(const Y_AtWindlastWerte& rand, const Y_AtWindlastWerte& mitte,
                     const Y_AtWindlastWerte& tuerGeschuetzt, const Y_AtWindlastWerte& tuerUngeschuetzt);
  Y_FIELD(Y_AtWindlastWerte, Rand)
  Y_FIELD(Y_AtWindlastWerte, Mitte)
  Y_FIELD(Y_AtWindlastWerte, TuerGeschuetzt)
  Y_FIELD(Y_AtWindlastWerte, TuerUngeschuetzt)
};
