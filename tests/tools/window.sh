#!/usr/bin/env bash
# window.sh PROGRAM: plays in a window. What a child has played is saved when the display goes, as after logging out, and
# when the terminal closes in which the game was started. Where the machine can't draw, the game says so and ends.
set -euo pipefail
game=$(realpath "$1")
folder=$(mktemp -d)
export SDL_AUDIODRIVER=dummy ASAN_OPTIONS=detect_leaks=0  # the window's libraries keep memory to the end
trap 'kill $display 2>/dev/null || true; rm -rf "$folder"' EXIT

fail() { echo "$1: $(tail -n 3 "$folder/output" "$folder/display")" && exit 1; }
wait_for() { until [ -s "$1" ]; do kill -0 $2 || fail "$1 never came"; sleep 0.1; done; }

open_display() {
  rm -f "$folder/number"
  Xvfb -displayfd 3 -noreset -screen 0 1280x720x24 3>"$folder/number" 2>"$folder/display" &
  display=$!
  wait_for "$folder/number" $display
  DISPLAY=:$(cat "$folder/number")
  export DISPLAY
}

go_home='until screen WorldMapState 60\nvisit HouseBackground\nwait 0.5\n'
# He stands so near that the ball reaches him even when a frame takes longer than the drag.
amos='"Character - Amos"'
printf "${go_home}drag Ball $amos 0.4\nuntil on Ball $amos 60\ntree there\nwait 9999\n" >"$folder/play.play"
printf "${go_home}expect on Ball $amos\n" >"$folder/look.play"

# saves_when HOW: the display or the terminal ends while somebody plays at home.
saves_when() {
  rm -rf "$folder/data" "$folder/there"
  # Under nohup the game would rightly go on without its terminal.
  env --default-signal=HUP "$game" --data "$folder/data" --out "$folder" --script "$folder/play.play" \
    >"$folder/output" 2>&1 &
  local played=$!
  wait_for "$folder/there" $played
  case $1 in
    display) kill $display ;;
    terminal) kill -HUP $played ;;
  esac
  wait $played || fail "the game failed with its $1"
  "$game" --headless --data "$folder/data" --out "$folder" --script "$folder/look.play" >"$folder/output" 2>&1 ||
    fail "nothing was saved with the end of the $1"
}

open_display
saves_when terminal
saves_when display

open_display
code=0
MESA_GLES_VERSION_OVERRIDE=2.0 timeout 60 "$game" --data "$folder/data" >"$folder/output" 2>&1 || code=$?
[ $code = 1 ] && grep -q 'OpenGL ES 3 is not available' "$folder/output" || fail "without graphics the exit code was $code"
