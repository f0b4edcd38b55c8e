/*
 * Describes one analysis record to Y_Fields under a single version, from its identity through
 * texts, quantities and prices to the lists of modes, materials and times. Public members go
 * through the Y_GLEICHNAMIG macro, while the private ones and those declared with Y_FIELD are
 * passed with an explicit name. A new member has to be entered in Fields as well, or it is not
 * carried along.
 */
#include "platform/calc/YPositionsStatistik.h"

#include "platform/calc/YGleichnamigesFeld.h"
#include "platform/trade/YAtPositionsArt.h"
#include "platform/trade/YAtZuAbschlagsArt.h"

// Both overloads store their key in the same string, so the later call wins and the key alone does
// not tell which enumeration it came from.
void Y_PositionsStatistik::SetPosTyp(const Y_AtPositionsArt& art) { m_posTyp = art.Get(); }
void Y_PositionsStatistik::SetPosTyp(const Y_AtZuAbschlagsArt& art) { m_posTyp = art.Get(); }

void Y_PositionsStatistik::Fields(Y_Fields& f) {
  f.Version(L"Y_PositionsStatistik", 1);
  f(L"id", m_id);
  f(L"postyp", m_posTyp);
  Y_GLEICHNAMIG(ArtikelNr)
  Y_GLEICHNAMIG(ArtikelNrIntern)
  Y_GLEICHNAMIG(WarenTarifNr)
  Y_GLEICHNAMIG(KurzBez)
  Y_GLEICHNAMIG(SortKz)
  Y_GLEICHNAMIG(SkontoFaehig)
  Y_GLEICHNAMIG(KundenRabattFaehig)
  Y_GLEICHNAMIG(Abschlag)
  Y_GLEICHNAMIG(WarenGruppe)
  Y_GLEICHNAMIG(Provision)
  Y_GLEICHNAMIG(Erloeskonto)
  Y_GLEICHNAMIG(FibuKostenStelle)
  Y_GLEICHNAMIG(Mwst)
  Y_GLEICHNAMIG(Mwst2)
  Y_GLEICHNAMIG(TechnikInfos)
  Y_GLEICHNAMIG(Picture)
  Y_GLEICHNAMIG(LangText)
  Y_GLEICHNAMIG(PosNbr)
  Y_GLEICHNAMIG(PosNbrIntern)
  Y_GLEICHNAMIG(PosNbrArchitekt)
  Y_GLEICHNAMIG(Baunummern)
  Y_GLEICHNAMIG(Waehrung)
  Y_GLEICHNAMIG(PosStatus)
  f(L"menge", m_Menge);
  // The macro lines carry no semicolon of their own, unlike the direct calls between them.
  Y_GLEICHNAMIG(Stueck)
  Y_GLEICHNAMIG(ArtikelPreis)
  Y_GLEICHNAMIG(DeckungsBeitrag)
  Y_GLEICHNAMIG(Gewinn)
  Y_GLEICHNAMIG(RabattBetragExtern)
  Y_GLEICHNAMIG(GrundPreis)
  Y_GLEICHNAMIG(VkBasisPreis)
  Y_GLEICHNAMIG(VkPreisBasis)
  Y_GLEICHNAMIG(MaterialKosten)
  Y_GLEICHNAMIG(MaterialGMKosten)
  Y_GLEICHNAMIG(FertigungsKosten)
  Y_GLEICHNAMIG(FertigungsGMKosten)
  Y_GLEICHNAMIG(EkPreis)
  Y_GLEICHNAMIG(LPreis)
  Y_GLEICHNAMIG(ArtikelStueckPreis)
  Y_GLEICHNAMIG(EpDeckungsBeitrag)
  Y_GLEICHNAMIG(EpGewinn)
  Y_GLEICHNAMIG(EpRabatt)
  Y_GLEICHNAMIG(EpGrundPreis)
  Y_GLEICHNAMIG(EpBasisPreis)
  Y_GLEICHNAMIG(EpVerkaufsPreis)
  Y_GLEICHNAMIG(EpMaterialKosten)
  Y_GLEICHNAMIG(EpMaterialGMKosten)
  Y_GLEICHNAMIG(EpFertigungsKosten)
  Y_GLEICHNAMIG(EpFertigungsGMKosten)
  Y_GLEICHNAMIG(EpEinkaufsPreis)
  Y_GLEICHNAMIG(EpListenPreis)
  Y_GLEICHNAMIG(ArtikelPreisNachRabatt)
  Y_GLEICHNAMIG(ArtikelStueckPreisNachRabatt)
  f(L"amodi", m_AModi);
  f(L"bmodi", m_BModi);
  Y_GLEICHNAMIG(MaterialListe)
  f(L"zeitenliste", m_ZeitenListe);
}
