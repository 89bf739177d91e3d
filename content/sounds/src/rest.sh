#!/bin/bash
# Makes what the rest room plays from its server: rest.sh STORIES [OUT]
# STORIES: a folder with the recorded lines of rest-stories.txt (docs/content.md tells how lines are recorded). Needs
# what make.sh needs.
set -e
cd "$(dirname "$0")"
stories=$1 out=${2:-../../../server/served/tivora_app/music/Rest} music=../../music
small="-ac 1 -ar 22050 -c:a libmp3lame -map_metadata -1"
mkdir -p "$out"
"${PYTHON:-/usr/bin/python3}" music.py rest_lullaby rest_musicbox rest_sea rest_rain rest_birds rest_wind
trap 'rm -f $music/rest_*.ogg' EXIT # The app plays them from the server only.

alone() { # NUMBER PIECE
    ffmpeg -v error -y -i "$music/rest_$2.ogg" -af loudnorm=I=-20:TP=-3 $small -b:a 40k "$out/$1.mp3"
}
together() { # NUMBER PIECE SPEED NATURE LOUDNESS
    ffmpeg -v error -y -i "$music/rest_$2.ogg" -i "$music/rest_$4.ogg" -filter_complex "[0]aresample=44100,asetrate=44100*$3,
        aresample=44100[a];[1]aresample=44100,volume=$5[b];[a][b]amix=duration=shortest:normalize=0,loudnorm=I=-20:TP=-3" \
        $small -b:a 40k "$out/$1.mp3"
}
story() { # NUMBER LINES: spoken slowly, with rests, over a quiet lullaby
    local files=() parts="" names="" spoken length
    spoken=$(mktemp --suffix=.wav)
    for line in "$stories/$2"_*.ogg; do
        parts+="[${#files[@]}]aresample=22050,apad=pad_dur=1.3[a${#files[@]}];" names+="[a${#files[@]}]"
        files+=("$line")
    done
    ffmpeg -v error -y $(printf -- '-i %q ' "${files[@]}") -filter_complex \
        "$parts${names}concat=n=${#files[@]}:v=0:a=1,atempo=0.9,adelay=3000,apad=pad_dur=5" "$spoken"
    length=$(ffprobe -v error -show_entries format=duration -of csv=p=0 "$spoken")
    ffmpeg -v error -y -i "$spoken" -i "$music/rest_lullaby.ogg" -filter_complex "[0]loudnorm=I=-18:TP=-3,aresample=44100[v];
        [1]aresample=44100,volume=0.16,afade=t=in:d=2,afade=t=out:st=$((${length%.*} - 4)):d=4[m];
        [v][m]amix=duration=first:normalize=0" $small -b:a 48k "$out/$1.mp3"
    rm "$spoken"
}

for k in 1 2 3 4; do story 5501000$k S$k; done
together 55010005 lullaby 1 sea 0.4
together 55010006 musicbox 0.84 wind 0.5
alone 55010007 lullaby
together 55010008 lullaby 0.75 rain 0.3
alone 55010009 sea
alone 55010010 rain
alone 55010011 birds
alone 55010012 wind
