// What is compiled once for all files of the library. More gains little; no header that still changes belongs here.
#pragma once
#include "standard.h"

#include <atomic>
#include <mutex>

#include "platform/core/YErrorHandler.h"
#include "platform/core/YErrorLog.h"
#include "platform/core/YListExchange.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YMap.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YRecord.h"
