/*
 * Collects search criteria for table entries whose values come from the article, on top of those
 * that Y_PosTabSearchPattern already has. Callers fill the fields, and AddKriterien turns them
 * into Kriterien. It is private here, so outside callers reach it through the base class.
 */
#pragma once
#include "lumo/postab/YPosTabSearchPattern.h"

// A search by what entries have from their articles.
class Y_PosTabArtSearchPattern : public Y_PosTabSearchPattern {
  Y_RECORD(Y_PosTabArtSearchPattern)
  Y_FIELD(X_Id, Erloeskonto)
  Y_FIELD(X_Id, Kostenstelle)
  Y_FIELD(X_Id, ProvisionsGruppe)
  Y_FIELD(X_Id, RabattGruppe)
  Y_FIELD(X_Id, Datengeber)
  Y_FIELD(X_Bool, RabattFaehig)
  Y_FIELD(X_Bool, SkontoFaehig)
  const X_String& GetPreisBasis() const { return m_preisBasis; }
  void SetPreisBasis(const X_String& key, Y_Query::AT_CompareOperation operation);  // or all but those

  void Reset() override;  // the name stays
  void CopyFrom(const ISearchPattern& other) override;
  std::unique_ptr<ISearchPattern> CreateCopy() const override;

 private:
  void AddKriterien(Kriterien& kriterien) const override;

  // Key and operation form one criterion, so SetPreisBasis takes both together.
  X_String m_preisBasis;
  Y_Query::AT_CompareOperation m_preisBasisOperation = Y_Query::CompareEqual;
};

class Y_PosTabArtSearchPatternListe : public Y_PosTabSearchPatternListe<Y_PosTabArtSearchPattern> {
  Y_CLASSNAME(Y_PosTabArtSearchPatternListe)
};
