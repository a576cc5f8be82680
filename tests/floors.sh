#!/bin/sh
# What the house's table forbids and the linker can't see (docs/house.md): a feature's page is included by its own
# district alone, and by no source of a manager but its …Pages.cpp.
set -eu
cd "$(dirname "$0")/.."
awk '
    FNR == 1 { split(FILENAME, own, "/"); isManager = FILENAME ~ /\/M[A-Z][A-Za-z]*\.h$/; pages = 0 }
    /^#include "Classes\/Modules\/.*\/V[A-Z][A-Za-z_0-9]*\.h"/ {
        ++includes
        split($2, other, "/")
        if (own[2] != "Wiring" && own[3] != other[3]) complain(FILENAME " includes another district: " $2)
        page[++pages] = $2
    }
    /^[A-Za-z][A-Za-z0-9_:<>,&* ]*[ *&]M[A-Z][A-Za-z]*::[A-Za-z_]+\(/ { isManager = 1 }
    isManager && pages && FILENAME !~ /Pages\.cpp$/ && own[2] != "Wiring" {
        complain(FILENAME " belongs to a manager, and includes " page[1])
        pages = 0
    }
    function complain(what) { print what; failed = 1 }
    END {
        if (includes < 100) complain("Only " includes " pages are included")
        exit failed
    }' $(find Classes -name '*.h' -o -name '*.cpp')
