// Values are small: documents hold them by the million.
#include "platform/core/XDataType.h"
#include "platform/core/YDouble.h"
#include "platform/core/YFileName.h"
#include "platform/core/YGuid.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YPercent.h"

// Checked while compiling: a member too many stops the build, before any test runs.
static_assert(sizeof(Y_LStringW) == 16 && sizeof(Y_FileName) == 16 && sizeof(Y_Guid) == 16);
static_assert(sizeof(Y_ID) == 8 && sizeof(Y_Currency) == 8 && sizeof(Y_Percent) == 8 && sizeof(Y_ArchiveRef) == 8);
static_assert(sizeof(Y_Date) == 4 && sizeof(Y_Time) == 4 && sizeof(Y_DateTime) == 8 && sizeof(Y_MultiState) == 4);
static_assert(sizeof(Y_DoubleAverager) == 32);
// The null state costs room: X_Int32 takes 8 bytes for a 4-byte number. X_Blob is as small as
// Y_ArchiveRef, which leaves no space for a flag beside one.
static_assert(sizeof(X_String) == 24 && sizeof(X_Id) == 16 && sizeof(X_Bool) == 2 && sizeof(X_Int32) == 8);
static_assert(sizeof(X_Double) == 16 && sizeof(X_Currency) == 16 && sizeof(X_Date) == 8 && sizeof(X_DateTime) == 16);
static_assert(sizeof(X_Blob) == 8);
