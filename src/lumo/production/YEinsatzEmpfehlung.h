#pragma once
#include "lumo/production/YKonstruktionsAnforderung.h"
#include "platform/appfw/YAt3rdPartyServiceProvider.h"
#include "platform/appfw/YAtEinsatzBereich.h"
#include "platform/core/YFileName.h"

// The performance classes that the windows and outer doors of one building must meet, as a service recommended them
// or as the user changed them since.
class Y_EinsatzEmpfehlung : public Y_Record {
  Y_RECORD(Y_EinsatzEmpfehlung)
  Y_EinsatzEmpfehlung() = default;
  explicit Y_EinsatzEmpfehlung(bool reset);
  Y_EinsatzEmpfehlung(const Y_At3rdPartyServiceProvider& provider, const Y_DateTime& createdAt);
  void Reset();  // from no service, and nothing is determined

  // Where it comes from
  const X_DateTime& GetCreationDateTime() const { return m_createdAt; }
  const Y_At3rdPartyServiceProvider& GetServiceProvider() const { return m_createdBy; }
  const Y_FileName& GetCreatedDokument() const { return m_dokument; }
  bool IsCreatedByService() const { return !m_createdAt.IsNull(); }
  bool UseOriginalServiceData() const { return IsCreatedByService() && m_original.IsNull(); }
  void SetUseOriginalServiceData(bool use);  // false puts the service's values aside, true brings them back

  // The building
  Y_FIELD(Y_Menge, GebaeudeHoehe)
  void SetGebaeudeHoehe(double hoehe) { m_GebaeudeHoehe.SetValue(hoehe); }
  Y_FIELD(Y_LStringW, WindZone)

  // The classes one by one
  Y_FIELD(Y_AtWindlastWerte, FenWindlastRand)
  Y_FIELD(Y_AtWindlastWerte, FenWindlastMitte)
  Y_FIELD(Y_AtWindlastWerte, TuerWindlastGeschuetzt)
  Y_FIELD(Y_AtWindlastWerte, TuerWindlastUngeschuetzt)
  Y_FIELD(Y_AtLuftdurchlaessigkeitsWerte, FenLuftdurchlaessigkeitMitte)
  Y_FIELD(Y_AtLuftdurchlaessigkeitsWerte, TuerLuftdurchlaessigkeitGeschuetzt)
  Y_FIELD(Y_AtLuftdurchlaessigkeitsWerte, TuerLuftdurchlaessigkeitUngeschuetzt)
  Y_FIELD(Y_AtSchlagregenDichtheitWerte, FenSchlagregenDichtheitMitte)
  Y_FIELD(Y_AtSchlagregenDichtheitWerte, TuerSchlagregenDichtheitGeschuetzt)
  Y_FIELD(Y_AtSchlagregenDichtheitWerte, TuerSchlagregenDichtheitUngeschuetzt)

  // The same by area. For air and rain, windows at the border have the class of those in the middle, and cannot set it.
  const Y_AtWindlastWerte& GetWindlastWert(const Y_AtEinsatzBereich& bereich) const;
  const Y_AtLuftdurchlaessigkeitsWerte& GetLuftdurchlaessigkeitsWert(const Y_AtEinsatzBereich& bereich) const;
  const Y_AtSchlagregenDichtheitWerte& GetSchlagregenDichtheitsWert(const Y_AtEinsatzBereich& bereich) const;
  void SetWindlastWert(const Y_AtEinsatzBereich& bereich, const Y_AtWindlastWerte& wert);
  void SetLuftdurchlaessigkeitsWert(const Y_AtEinsatzBereich& bereich, const Y_AtLuftdurchlaessigkeitsWerte& wert);
  void SetSchlagregenDichtheitsWert(const Y_AtEinsatzBereich& bereich, const Y_AtSchlagregenDichtheitWerte& wert);

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 private:
  void Exchange(Y_Fields& f);
  struct Klassen;  // the fields of the classes, by area and by key

  X_DateTime m_createdAt;
  Y_At3rdPartyServiceProvider m_createdBy;
  Y_FileName m_dokument;
  X_Blob m_original;  // the archive of what the service delivered; null while those values are in use
};
