#!/usr/bin/env bash
# Makes the moving and sounding files of the small world. They are committed, so that a clone needs no encoder.
set -e
cd "$(dirname "$0")"
quiet=(-hide_banner -loglevel error -y -bitexact)

scene="testsrc2=size=640x360:rate=24:duration=8"
ffmpeg "${quiet[@]}" -f lavfi -i "$scene" -f lavfi -i "sine=frequency=330:duration=8" -pix_fmt yuv420p \
  -c:v libx264 -preset veryslow -crf 32 -c:a aac -b:a 32k -movflags +faststart clip.mp4
ffmpeg "${quiet[@]}" -f lavfi -i "mandelbrot=size=320x240:rate=15" -t 3 -pix_fmt yuv420p \
  -c:v libx264 -preset veryslow -crf 34 -an -movflags +faststart animation.mp4
ffmpeg "${quiet[@]}" -f lavfi -i "life=size=240x240:rate=20:mold=10:life_color=#9ad0f5:death_color=#33475b" \
  -f lavfi -i "sine=frequency=440:duration=4" -t 4 -pix_fmt yuv420p \
  -c:v libx264 -preset veryslow -crf 36 -c:a aac -b:a 24k -movflags +faststart round.mp4
ffmpeg "${quiet[@]}" -f lavfi -i "aevalsrc='0.4*sin(2*PI*t*(220+80*sin(5*t)))*abs(sin(3*t))':duration=6" \
  -ac 1 -c:a libopus -b:a 16k voice.ogg
ffmpeg "${quiet[@]}" -f lavfi \
  -i "aevalsrc='0.3*sin(2*PI*t*262*pow(2,mod(floor(t*2)*5,12)/12))*exp(-3*mod(t,0.5))':duration=12" \
  -metadata title="Five Steps Up" -metadata artist="The Sine Waves" -c:a libmp3lame -b:a 48k song.mp3
