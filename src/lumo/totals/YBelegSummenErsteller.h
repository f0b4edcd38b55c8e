#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YVisitor.h"

// B(name, getter of Y_SumTabSummenErsteller)
#define Y_BELEGSUMMEN(B) \
  B(Ek, GetSummeEk) B(Basis, GetSummeBasis) B(Pos, GetSummePos) B(KdRab, GetSummeKundenRabatt) \
  B(SonstAbschlag, GetSummeAbschlagSonstige) B(SonstZuschlag, GetSummeZuschlagSonstige) B(Netto, GetSummeNetto) \
  B(Mwst, GetSummeMwst) B(Brutto, GetSummeBrutto) B(ZuAbschlagNachMwst, GetSummeZuAbschlagNachMwstBrutto) \
  B(Zahlbetrag, GetZuZahlenderBetragBrutto) B(SkontoAnteil, GetSkontofaehigerBetragBrutto) \
  B(DienstleistungsAnteil, GetDienstleistungsBetragBrutto)
// B(name, getter of Y_PosTabSummenErsteller)
#define Y_BELEGKOSTEN(B) \
  B(KalkBasis, GetSummeVerkaufsPreis) B(MatArt, GetSummeArtikelMaterialPreis) B(MatHolz, GetSummeHolzMaterialPreis) \
  B(MatProfile, GetSummeProfilMaterialPreis) B(MatAnstrich, GetSummeAnstrichMaterialPreis) \
  B(MatGlas, GetSummeGlasMaterialPreis) B(MatFuellung, GetSummeFuellungMaterialPreis) \
  B(MatBeschlag, GetSummeBeschlagMaterialPreis) B(MatBeschichtung, GetSummeBeschichtungMaterialPreis) \
  B(MatZusteile, GetSummeZusatzTeileMaterialPreis) B(Mat, GetSummeMaterialPreis) B(MatGmk, GetSummeMaterialGMKosten) \
  B(Fert, GetSummeLohnKosten) B(FertGmk, GetSummeFertigungsGMKosten) B(HerstellZusch, GetSummeHerstellKostenZuschlag) \
  B(SelbstkostenZusch, GetSummeSelbstKostenZuschlag) B(VerkaufsZusch, GetSummeVerkaufsZuschlag)

// The main sums of a document in the company's currency: GetNetto, GetZahlbetrag, GetMatGlas and so on.
class Y_BelegSummenErsteller : public Y_Visitor {
  Y_CLASS(Y_BelegSummenErsteller)
  enum AtMode { NurSummen = 0, MitKostenAnteilen = 32 };
  explicit Y_BelegSummenErsteller(IBeleg* beleg) : Y_BelegSummenErsteller(NurSummen, beleg) {}
  Y_BelegSummenErsteller(AtMode mode, IBeleg* beleg) : Y_Visitor(nullptr, mode), m_beleg(beleg) {}
  bool DoWork();

#define Y_BETRAG(Name, Quelle) Y_Currency Get##Name() const { return m_summen.Name; }
  Y_BELEGSUMMEN(Y_BETRAG)
  Y_BELEGKOSTEN(Y_BETRAG)
#undef Y_BETRAG

 private:
  bool ErstelleKostenAnteile();

  IBeleg* const m_beleg;
#define Y_BETRAG(Name, Quelle) Y_Currency Name;
  struct {
    Y_BELEGSUMMEN(Y_BETRAG)
    Y_BELEGKOSTEN(Y_BETRAG)
  } m_summen;
#undef Y_BETRAG
};
