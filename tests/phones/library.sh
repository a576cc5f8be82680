#!/bin/sh
# Builds the library that an app loads with a phone's compiler and its standard library.
set -eu
cd "$(dirname "$(readlink -f "$0")")/../.."
tools/setup.sh phones
tools/build.sh phone heroes
