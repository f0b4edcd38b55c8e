#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YAtGpToGpRelationType.h"
#include "platform/trade/YItKontakt.h"

class Y_GpToGpRelation : public Y_Record {  // another partner's part in a process: agent, architect …
  Y_RECORD(Y_GpToGpRelation)
  Y_LStringW GetRelationType() const { return m_type.Get(); }  // the key text
  void SetRelationType(const Y_AtGpToGpRelationType& type) { m_type = type; }
  bool IsRelationTypeVertreter() const { return m_type.IsVertreter(); }
  bool IsRelationTypeArchitekt() const { return m_type.IsArchitekt(); }
  bool IsRelationTypeBauherr() const { return m_type.IsBauherr(); }
  bool IsRelationTypeMitarbeiter() const { return m_type.IsMitarbeiter(); }
  bool IsRelationTypeServiceMitarbeiter() const { return m_type.IsServiceMitarbeiter(); }
  bool IsRelationTypeSonstiges() const { return m_type.IsSonstiges(); }
  bool IsRelationTypeRechnungsEmpfaenger() const { return m_type.IsRechnungsEmpfaenger(); }

  Y_FIELD(X_Id, Gp)  // a new id keeps the data below: the caller sets them along with it
  Y_FIELD(Y_LStringW, GpIdentnummer)
  Y_FIELD(Y_LStringW, GpIdentnummerIntern)
  Y_FIELD(Y_Anschrift, GpAnschrift)
  Y_FIELD(Y_ItKontaktListe, GpItKontaktListe)

  bool IsGpToVertreterRelation() const { return IsRelationTypeVertreter(); }
  const Y_GpToGpRelation* GetGpToVertreterRelation() const { return IsRelationTypeVertreter() ? this : nullptr; }
  Y_FIELD(Y_ID, VertreterRolle)  // of an agent, as is its key
  Y_FIELD(Y_LStringW, VertreterRolleKey)
  // The fields of the address and of the contacts.
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;

 private:
  Y_AtGpToGpRelationType m_type;
};
using Y_GpToVertreterRelation = Y_GpToGpRelation;

class Y_GpToGpRelationList : public Y_ObjArray<Y_GpToGpRelation> {
 public:
  const Y_GpToGpRelation* FindRelation(const Y_ID& gp, const Y_AtGpToGpRelationType& type) const;  // null: none
  void AddGpToGpRelation(const Y_GpToGpRelation& relation);
  void AddGpToVertreterRelation(const Y_GpToVertreterRelation& relation);  // its type becomes agent
  // "ARCHITEKT_NAME": from the first relation of that type; empty when there is none.
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
};
