#!/usr/bin/env bash
# records.sh PROGRAM: what the records tool prints, and how it ends.
program=$1
failed=0

# expect STATUS OUTPUT TYPE [TEXT OF THE FILE]
expect() {
  local output
  if [ $# -gt 3 ]; then output=$("$program" "$3" <(printf %s "$4") 2>&1); else output=$("$program" "$3" 2>&1); fi
  local status=$?
  if [ "$status" != "$1" ] || [ "$output" != "$2" ]; then
    echo "$3: ended with $status and printed: $output"
    failed=1
  fi
}

expect 0 '{"mpbc":null}' Enterprise::ConfigQ
expect 0 '{"w":4,"h":0,"b":null}' SavedTextureData '{ "w": 4, "unknown": [] }'
expect 0 '[{"wU":false},null,{"wU":true}]' 'GiftBuildingData[]' '[{}, null, {"wU": true}]'
expect 1 'Expected true or false at byte 7 (line 1)' DiskSavedUserData '{"iME":1}'
expect 1 'Expected an array at byte 0 (line 1)' 'StoreIapPack[]' '{}'
expect 1 'Ud may be Enterprise::Ud or World::Ud.' Ud
expect 1 'There is no record Prop.' Prop
exit $failed
