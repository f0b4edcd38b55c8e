/*
 * Opens the in-memory database and sets the user at construction.
 */
#include "support/TestWorkSpace.h"

TestWorkSpace::TestWorkSpace() : IWorkSpace(Y_Database::OpenInMemory()) { SetUser(X_Id(Y_ID(4711))); }
