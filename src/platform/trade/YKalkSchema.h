#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtKalkZuschlagArt.h"

// One surcharge on a step of the calculation.
class Y_KalkZuschlag : public Y_Record {
  Y_RECORD(Y_KalkZuschlag)
  Y_KalkZuschlag() = default;
  Y_KalkZuschlag(const Y_AtKalkZuschlagArt& art, const Y_LStringW& bezeichnung, double satz)
      : m_Art(art), m_KalkBezeichnung(bezeichnung), m_Satz(satz) {}
  Y_FIELD(Y_AtKalkZuschlagArt, Art)
  Y_FIELD(Y_LStringW, KalkBezeichnung)
  Y_FIELD(double, Satz)         // percent
  bool IsVordefiniert() const;  // MaterialGMK: the designation is a resource key
};
class Y_KalkZuschlagListe : public Y_ObjArray<Y_KalkZuschlag> {  // scheme order
 public:
  using Y_ObjArray::Y_ObjArray;
  double GetSummeHerstellKostenZuschlag() const;  // plain sums of the rates
  double GetSummeSelbstKostenZuschlag() const;
  double GetSummeVerkaufsPreisZuschlag() const;
};
class Y_FertZuschlag : public Y_Record {  // production surcharge of a cost centre
  Y_RECORD(Y_FertZuschlag)
  explicit Y_FertZuschlag(const Y_ID& kostenStelle = {}, double gemeinKostenZuschlag = 0, double zeitFaktor = 1)
      : m_IdKostenStelle(kostenStelle), m_GemeinKostenZuschlag(gemeinKostenZuschlag), m_ZeitFaktor(zeitFaktor) {}
  Y_FIELD(Y_ID, IdKostenStelle)
  const IKostenStelle* GetKostenStelle() const;  // from the server, may be null
  Y_FIELD(double, GemeinKostenZuschlag)          // percent of the labour costs
  Y_FIELD(double, ZeitFaktor)                    // new: 1, which leaves times as they are
};

// How a company gets from its costs to its prices. Surcharges keep the order of the scheme.
class Y_KalkSchema : public Y_Record {
  Y_RECORD(Y_KalkSchema)
  bool IsEmpty() const;  // neither name nor surcharge
  Y_FIELD(Y_LStringW, KurzBez)
  Y_FIELD(Y_LStringW, LangBez)
  Y_KalkZuschlagListe& GetKalkZuschlagIterator() { return m_zuschlaege; }
  const Y_KalkZuschlagListe& GetConstKalkZuschlagIterator() const { return m_zuschlaege; }
  Y_ObjArray<Y_FertZuschlag>& GetFertZuschlagIterator() { return m_fertZuschlaege; }  // for re-keying
  const Y_ObjArray<Y_FertZuschlag>& GetConstFertZuschlagIterator() const { return m_fertZuschlaege; }

  Y_Real_Array<> GetHerstellZuschlagSaetze() const;
  Y_Real_Array<> GetSelbstKstZuschlagSaetze() const;
  Y_Real_Array<> GetVerkaufsPreisZuschlagSaetze() const;
  Y_String_Array GetHerstellZuschlagTexte() const;
  Y_String_Array GetSelbstKstZuschlagTexte() const;
  Y_String_Array GetVerkaufsPreisZuschlagTexte() const;
  bool GetFertZuschlagByKid(const Y_ID& kostenStelle, double& satz) const;  // false: none, output untouched
  bool GetFertFaktorByKid(const Y_ID& kostenStelle, double& faktor) const;

  Y_FIELD(double, MaterialGMKGesamt)  // total material-overhead rate, contained in the nine below
  double GetMaterialGMKZuschlagHolz() const;
  double GetMaterialGMKZuschlagProfile() const;
  double GetMaterialGMKZuschlagAnstrich() const;
  double GetMaterialGMKZuschlagGlas() const;
  double GetMaterialGMKZuschlagFuellung() const;
  double GetMaterialGMKZuschlagBeschlag() const;
  double GetMaterialGMKZuschlagBeschichtung() const;
  double GetMaterialGMKZuschlagArtikel() const;
  double GetMaterialGMKZuschlagZubHolz() const;
  // Fixed shares in percent: material overheads, wages, production overheads, production-cost surcharge.
  Y_FIELD(double, FixAnteilMGK)
  Y_FIELD(double, FixAnteilLohn)
  Y_FIELD(double, FixAnteilFGK)
  Y_FIELD(double, FixAnteilHSK)
  Y_FLAG(Is, KalkAufRohMaterial)  // raw-quantity switch: overheads without cutting waste

 private:
  Y_KalkZuschlagListe m_zuschlaege;
  Y_ObjArray<Y_FertZuschlag> m_fertZuschlaege;
};
