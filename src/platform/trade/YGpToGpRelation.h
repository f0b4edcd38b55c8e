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
  Y_LStringW GetRelationType() const;  // the key text
  void SetRelationType(const Y_AtGpToGpRelationType& type) { m_type = type; }
  bool IsRelationTypeVertreter() const;
  bool IsRelationTypeArchitekt() const;
  bool IsRelationTypeBauherr() const;
  bool IsRelationTypeMitarbeiter() const;
  bool IsRelationTypeServiceMitarbeiter() const;
  bool IsRelationTypeSonstiges() const;
  bool IsRelationTypeRechnungsEmpfaenger() const { return m_type.IsRechnungsEmpfaenger(); }

  Y_FIELD(X_Id, Gp)  // a new id keeps the data below: the caller sets them along with it
  Y_FIELD(Y_LStringW, GpIdentnummer)
  Y_FIELD(Y_LStringW, GpIdentnummerIntern)
  Y_FIELD(Y_Anschrift, GpAnschrift)
  Y_FIELD(Y_ItKontaktListe, GpItKontaktListe)

  bool IsGpToVertreterRelation() const;                      // an agent's relation; only it has the next two
  const Y_GpToGpRelation* GetGpToVertreterRelation() const;  // this, or null
  Y_FIELD(Y_ID, VertreterRolle)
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
