// The project's own small language, precompiled for every floor above.
//
//   Ref, Make, Object    what keeps an object alive, and how it begins and ends
//   Signal, Connection   events
//   Context              one player's static state
//   Single               a class of which each player has one
//   Var, Properties      values of any kind, properties by name
//   Class                classes as values
//   Log, Guard           the log, and steps whose failure goes no further
//   Number, Text, Date, Bytes, SortBy
#pragma once

#include "util/Bytes.h"
#include "util/Class.h"
#include "util/Context.h"
#include "util/Date.h"
#include "util/InstanceCounter.h"
#include "util/Log.h"
#include "util/Machine.h"
#include "util/Number.h"
#include "util/Object.h"
#include "util/Properties.h"
#include "util/Ref.h"
#include "util/Signal.h"
#include "util/Single.h"
#include "util/Sort.h"
#include "util/Text.h"
#include "util/Var.h"
