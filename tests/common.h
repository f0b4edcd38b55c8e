// Every test sees this first.
#pragma once
#include <gtest/gtest.h>
#include "../src/standard.h"
#include "support/Print.h"
