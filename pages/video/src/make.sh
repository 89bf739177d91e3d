#!/usr/bin/env bash
# Makes pages/video/films/movie.mp4 from scene.lua and 亮亮's lines beside it. Wants ffmpeg.
set -e
cd "$(dirname "$0")/../../.."
mkdir -p build/movie pages/video/films
./run drive pages/video/src/scene.lua
from=pages/video/src
ffmpeg -v error -y -framerate 15 -i build/movie/%03d.png -i $from/Movie1.ogg -i $from/Movie2.ogg -i $from/Movie3.ogg \
    -filter_complex "[0]transpose=cclock,scale=1280:720[v];[1]adelay=700:all=1[a];[2]adelay=4100:all=1[b];[3]adelay=9000:all=1[c];[a][b][c]amix=3:normalize=0,apad,volume=1.6[s]" \
    -map "[v]" -map "[s]" -t 15 -c:v libx264 -preset slow -crf 25 -pix_fmt yuv420p -c:a aac -b:a 64k -ar 48000 -ac 2 \
    -movflags +faststart pages/video/films/movie.mp4
rm -r build/movie
