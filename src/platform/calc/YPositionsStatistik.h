#pragma once
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/appfw/YTechnikInfos.h"
#include "platform/calc/YBerModus.h"
#include "platform/calc/YEinzelZeit.h"
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YMenge.h"

// What an analysis knows about a position or a line of the totals. A value that nobody sets stays null or empty. Ep
// prices are the shares of the article in a single price.
class Y_PositionsStatistik : public Y_Record {
  Y_RECORD(Y_PositionsStatistik)
  explicit Y_PositionsStatistik(const Y_ID& id = {}) : m_id(id) {}
  const Y_ID& GetKid() const { return m_id; }
  const Y_LStringW& GetPosTyp() const { return m_posTyp; }  // the key of either enumeration
  void SetPosTyp(const Y_AtPositionsArt& art);
  void SetPosTyp(const Y_AtZuAbschlagsArt& art);

  X_String ArtikelNr, ArtikelNrIntern, WarenTarifNr, KurzBez, SortKz;
  X_Bool SkontoFaehig, KundenRabattFaehig, Abschlag;
  X_Id WarenGruppe, Provision, Erloeskonto, FibuKostenStelle, Mwst, Mwst2;
  Y_TechnikInfos TechnikInfos;
  Y_PictureHolder Picture;
  Y_SingleLanguageRTFText LangText;
  X_String PosNbr, PosNbrIntern, PosNbrArchitekt, Baunummern, Waehrung, PosStatus;
  Y_FIELD(Y_Menge, Menge)
  X_Int32 Stueck;
  X_Currency ArtikelPreis, DeckungsBeitrag, Gewinn, RabattBetragExtern, GrundPreis, VkBasisPreis, VkPreisBasis,
      MaterialKosten, MaterialGMKosten, FertigungsKosten, FertigungsGMKosten, EkPreis, LPreis;
  X_Currency ArtikelStueckPreis, EpDeckungsBeitrag, EpGewinn, EpRabatt, EpGrundPreis, EpBasisPreis, EpVerkaufsPreis,
      EpMaterialKosten, EpMaterialGMKosten, EpFertigungsKosten, EpFertigungsGMKosten, EpEinkaufsPreis,
      EpListenPreis;  // a line of the totals has its amount in ArtikelStueckPreis
  X_Currency ArtikelPreisNachRabatt, ArtikelStueckPreisNachRabatt;
  Y_FIELD(Y_BerModiList, AModi)
  Y_FIELD(Y_TechnikBerModiList, BModi)
  Y_MaterialListe MaterialListe;
  Y_FIELD(Y_EinzelZeiten, ZeitenListe)

 private:
  Y_ID m_id;
  Y_LStringW m_posTyp;
};
using Y_PositionsStatistikListe = Y_ObjArray<Y_PositionsStatistik>;
