#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/measurement/YAufmassDatenErstellerBasis.h"

// The measurement data of a quote or an order: header, process, partners and the document. Of other documents nothing
// is written. A block that fails does not keep the others from being written.
class Y_BelegAufmassDatenErsteller : public IBelegVisitor, public Y_AufmassDatenErstellerBasis {
  Y_CLASS(Y_BelegAufmassDatenErsteller)
  using Y_AufmassDatenErstellerBasis::Y_AufmassDatenErstellerBasis;

  // Settings that do not say otherwise give plain texts in the company's language.
  bool DoWork(IBeleg* beleg, const Y_AufmassExportSettings& settings);
  bool VisitAngebot(Y_Angebot* beleg) override;
  bool VisitAuftrag(Y_Auftrag* beleg) override;

 private:
  bool VisitBeleg(const IBeleg* beleg);
  bool AddFileHeader(const IBeleg& beleg, const Y_VkVorgang& vorgang);
  bool AddProjectData(const IBeleg& beleg, const Y_VkVorgang& vorgang);
  static void AddCustomerData(const Y_VkVorgang& vorgang, Item& customer);
  static void AddPartnerData(const Y_GpToGpRelation& relation, Item& partner);
  bool AddDocumentData(const IBeleg& beleg, Item& project);
  static void AddDocumentAddress(const IBeleg& beleg, Item& document);
  static void AddDeliveryAddress(const IBeleg& beleg, Item& document);
  static void AddTargetDates(const IBeleg& beleg, Item& document);
  bool AddDocumentNote(const IBeleg& beleg, Item& document);
  bool AddPositionData(Y_PosTab& posTab, Item& document);
};
