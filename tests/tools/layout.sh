#!/usr/bin/env bash
# layout.sh PROGRAM: the templates that it has written are what their layouts say.
set -euo pipefail
made=$(mktemp)
trap 'rm -f "$made"' EXIT

templates=$(grep --recursive --files-with-matches --include='*.json' '^// Written by tools/layout' content)
for template in $templates; do
  read -r layout layers < <(sed -nE '1s|.* from (\S+\.json), layers (.*)\.$|\1 \2|p' "$template")
  "$1" "content/$layout" "$made" $layers
  diff "$template" "$made"
done
