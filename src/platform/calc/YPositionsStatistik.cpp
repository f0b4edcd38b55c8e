#include "platform/calc/YPositionsStatistik.h"

#include "platform/trade/YAtPositionsArt.h"
#include "platform/trade/YAtZuAbschlagsArt.h"

#define FELD(Name) f(y_lowerCaseName<L"" #Name>, Name);  // under its own name

void Y_PositionsStatistik::SetPosTyp(const Y_AtPositionsArt& art) { m_posTyp = art.Get(); }
void Y_PositionsStatistik::SetPosTyp(const Y_AtZuAbschlagsArt& art) { m_posTyp = art.Get(); }

void Y_PositionsStatistik::Fields(Y_Fields& f) {
  f.Version(L"Y_PositionsStatistik", 1);
  f(L"id", m_id);
  f(L"postyp", m_posTyp);
  FELD(ArtikelNr)
  FELD(ArtikelNrIntern)
  FELD(WarenTarifNr)
  FELD(KurzBez)
  FELD(SortKz)
  FELD(SkontoFaehig)
  FELD(KundenRabattFaehig)
  FELD(Abschlag)
  FELD(WarenGruppe)
  FELD(Provision)
  FELD(Erloeskonto)
  FELD(FibuKostenStelle)
  FELD(Mwst)
  FELD(Mwst2)
  FELD(TechnikInfos)
  FELD(Picture)
  FELD(LangText)
  FELD(PosNbr)
  FELD(PosNbrIntern)
  FELD(PosNbrArchitekt)
  FELD(Baunummern)
  FELD(Waehrung)
  FELD(PosStatus)
  f(L"menge", m_Menge);
  FELD(Stueck)
  FELD(ArtikelPreis)
  FELD(DeckungsBeitrag)
  FELD(Gewinn)
  FELD(RabattBetragExtern)
  FELD(GrundPreis)
  FELD(VkBasisPreis)
  FELD(VkPreisBasis)
  FELD(MaterialKosten)
  FELD(MaterialGMKosten)
  FELD(FertigungsKosten)
  FELD(FertigungsGMKosten)
  FELD(EkPreis)
  FELD(LPreis)
  FELD(ArtikelStueckPreis)
  FELD(EpDeckungsBeitrag)
  FELD(EpGewinn)
  FELD(EpRabatt)
  FELD(EpGrundPreis)
  FELD(EpBasisPreis)
  FELD(EpVerkaufsPreis)
  FELD(EpMaterialKosten)
  FELD(EpMaterialGMKosten)
  FELD(EpFertigungsKosten)
  FELD(EpFertigungsGMKosten)
  FELD(EpEinkaufsPreis)
  FELD(EpListenPreis)
  FELD(ArtikelPreisNachRabatt)
  FELD(ArtikelStueckPreisNachRabatt)
  f(L"amodi", m_AModi);
  f(L"bmodi", m_BModi);
  FELD(MaterialListe)
  f(L"zeitenliste", m_ZeitenListe);
}
