#!/bin/sh
# Client and workbench are linked into one program. There the linker takes two types of one name for each other
# without a word, and the program crashes. So each name, with its namespaces, belongs to one file; what lies in
# an anonymous namespace is that file's own. Functions need no check: two of one name don't link.
set -eu
cd "$(dirname "$0")/.."
# What makes the resources is a program of its own.
awk '
    FNR == 1 { depth = 0; scope = "" }
    /^(inline )?namespace .*\{$/ {
        sub(/^inline /, "")
        outer[++depth] = scope
        scope = scope ($2 == "{" ? FILENAME : $2) "::"
        next
    }
    /^}  \/\/ namespace/ { scope = outer[depth--]; next }
    /^(template <.*> )?(struct|class|union|enum class|enum) [A-Za-z0-9_:]+( |$)/ {
        sub(/^template <.*> /, "")
        name = scope $(1 + /^enum class/ + 1)
        ++types
        if (name in file && file[name] != FILENAME) {
            print name " is defined in " file[name] " and in " FILENAME
            failed = 1
        }
        file[name] = FILENAME
    }
    END {
        if (types < 1000) { print "Only " types " types were found"; failed = 1 }
        exit failed
    }' $(find app Classes engine libs platform tools -path tools/resources -prune -o -name '*.h' -print -o -name '*.cpp' -print)
