/*
 * Puts a fresh database in place before saving the master data, then selects the company; the
 * destructor takes away the database but leaves the company selected.
 */
#include "support/TestStammdaten.h"

#include <stdexcept>

#include "platform/core/YError.h"
#include "platform/store/IWorkSpace.h"
#include "platform/trade/IMandant.h"

TestStammdaten::TestStammdaten() : m_database(Y_Database::OpenInMemory()) {
  YSetStammdatenDatabase(m_database);
  Y_Error error;
  if (!Stammdaten::Save(error)) throw std::runtime_error("master data: " + error.ToString().ToUtf8());
  YGetMandantenServer().SetMandant(Stammdaten::Mandant);
}
TestStammdaten::~TestStammdaten() { YSetStammdatenDatabase(nullptr); }
