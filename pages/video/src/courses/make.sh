#!/usr/bin/env bash
# Makes the parents' courses in pages/video/films from slides.lua and the lines spoken beside it. Wants ffmpeg.
set -e
cd "$(dirname "$0")/../../../.."
mkdir -p build/movie
./run drive pages/video/src/courses/slides.lua
for course in 1 2 3; do
    inputs=() parts=
    for i in 1 2 3; do
        voice=pages/video/src/courses/Course${course}_$i.ogg
        long=$(ffprobe -v error -show_entries format=duration -of csv=p=0 "$voice" | awk '{ print $1 + 1.6 }')
        inputs+=(-loop 1 -framerate 12 -t "$long" -i "build/movie/${course}_$i.png" -i "$voice")
        parts+="[$((2 * i - 2))]transpose=cclock,scale=960:540,setsar=1,fade=in:0:6[v$i];"
        parts+="[$((2 * i - 1))]aresample=48000,adelay=700:all=1,apad,atrim=0:$long[a$i];"
    done
    ffmpeg -v error -y "${inputs[@]}" -filter_complex "$parts[v1][a1][v2][a2][v3][a3]concat=3:v=1:a=1[v][a]" \
        -map "[v]" -map "[a]" -c:v libx264 -preset slow -crf 24 -pix_fmt yuv420p -c:a aac -b:a 64k -ac 2 \
        -movflags +faststart "pages/video/films/course$course.mp4"
done
rm -r build/movie
