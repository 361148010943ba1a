# Opens a screen that lives as long as the program that this shell becomes. In a session of its own, since Ctrl+C is for
# that program alone: its windows need the screen until they have closed.

export XAUTHORITY="$PWD/dist/screen-key"
(umask 077 && : >"$XAUTHORITY")
cookie=$(mcookie)
xauth -q add :0 . "$cookie"
exec 3< <(exec setsid setpriv --pdeathsig TERM Xvfb -displayfd 1 -screen 0 1600x1000x24 -nolisten tcp -auth "$XAUTHORITY" 2>/dev/null)
read -r number <&3 || fail "The virtual screen could not be opened."
export DISPLAY=":$number"
xauth -q add "$DISPLAY" . "$cookie"
