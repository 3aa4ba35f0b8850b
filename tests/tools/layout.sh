#!/usr/bin/env bash
# layout.sh PROGRAM: the templates of the places are what their layouts say.
set -euo pipefail
made=$(mktemp)
trap 'rm -f "$made"' EXIT

for template in content/templates/places/*.json; do
  "$1" "content/art/$(basename "$template" .json)/layout.json" "$made"
  diff "$template" "$made"
done
