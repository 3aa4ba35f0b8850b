#!/usr/bin/env bash
# klwworld.sh PROGRAM: runs repeat themselves, and the exit code tells how a run went.
set -euo pipefail
game=$1
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

# play NAME LINES [OPTION...]
play() {
  printf '%b\n' "$2" >"$folder/$1.play"
  tools/build/run-script "$game" "$folder/$1.play" "$folder/$1" "${@:3}" >"$folder/output" 2>&1
}

# refuses CODE TEXT COMMAND...
refuses() {
  local code=0
  "${@:3}" || code=$?
  [ $code = "$1" ] && grep -qF -- "$2" "$folder/output" && return
  echo "wanted exit code $1 and \"$2\", found $code and: $(cat "$folder/output")"
  exit 1
}

scramble='until screen WorldMapState 10\nuntil ready 20\nrandom 1 8\ntree tree.json\npicture picture.png'
play first "$scramble" --seed 7
play second "$scramble" --seed 7
play other "$scramble" --seed 8
for file in tree.json picture.png; do
  cmp "$folder/first/$file" "$folder/second/$file"
  if cmp -s "$folder/first/$file" "$folder/other/$file"; then
    echo "another seed gave the same $file"
    exit 1
  fi
done

refuses 1 'late.play:3: expect object Unicorn: found no such' play late 'until ready 20\nrestart\nexpect object Unicorn'
if [ "$(wc -l <"$folder/output")" != 1 ] || ! grep -q Memory "$folder/late/data/log.txt"; then
  echo "wanted only the reason, and the rest in the log file, but found: $(cat "$folder/output")"
  exit 1
fi
refuses 2 'unknown option --fly' play plain quit --fly
refuses 2 'there is no scene moon' play plain quit --scene moon
