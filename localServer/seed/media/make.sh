#!/usr/bin/env bash
# Makes the videos and sounds for the chats of a new data folder. They are committed, so that a clone needs no encoder.
set -e
cd "$(dirname "$0")"
quiet=(-hide_banner -loglevel error -y -bitexact)

# The sound of the sea, which all films with sound have.
sea="anoisesrc=color=brown:amplitude=0.5:seed=7,tremolo=f=0.2:d=0.6,lowpass=f=900"
film() {
  node frames.mjs "$1" | ffmpeg "${quiet[@]}" -f rawvideo -pixel_format rgb24 -video_size "$2" -framerate "$3" -i - \
    -f lavfi -t "$4" -i "$sea" -pix_fmt yuv420p -preset veryslow "${@:5}"
}
faststart=(-c:v libx264 -c:a aac -b:a 24k -movflags +faststart)
film seal 640x360 24 8 "${faststart[@]}" -crf 22 seal.mp4
film clip 640x360 24 8 "${faststart[@]}" -crf 20 clip.mp4
film round 400x400 24 4 "${faststart[@]}" -crf 27 round.mp4
film animation 320x240 15 3 -c:v libx264 -crf 26 -an -movflags +faststart animation.mp4
ffmpeg "${quiet[@]}" -f lavfi -i "aevalsrc='0.4*sin(2*PI*t*(220+80*sin(5*t)))*abs(sin(3*t))':duration=6" \
  -ac 1 -c:a libopus -b:a 16k voice.ogg
ffmpeg "${quiet[@]}" -f lavfi \
  -i "aevalsrc='0.3*sin(2*PI*t*262*pow(2,mod(floor(t*2)*5,12)/12))*exp(-3*mod(t,0.5))':duration=12" \
  -metadata title="Five Steps Up" -metadata artist="The Sine Waves" -c:a libmp3lame -b:a 48k song.mp3

# Long films for trying the seek bar. The first has a key frame every two seconds, and its index at the end of the file.
film tour 960x540 10 90 -vf scale=1920:1080:flags=lanczos -c:v libx264 -crf 41 -g 20 -keyint_min 20 -sc_threshold 0 -c:a aac -b:a 16k tour.mp4
film stroll 640x360 10 31 "${faststart[@]}" -crf 28 -g 20 stroll.mp4

# Upright films for stories. The second has two encodings, since not every browser plays the first one.
film evening 360x640 15 7 "${faststart[@]}" -crf 27 stories/evening.mp4
film tide 360x640 15 9 -c:v libx265 -crf 30 -tag:v hvc1 -x265-params log-level=error -c:a aac -b:a 24k -movflags +faststart stories/tide.mp4
film tide 360x640 15 9 "${faststart[@]}" -crf 27 stories/tidePlain.mp4

# Pictures that are far wider or taller than a window, in the usual sizes of photos.
picture() {
  node frames.mjs "$1" | ffmpeg "${quiet[@]}" -f rawvideo -pixel_format rgb24 -video_size "$2" -i - -frames:v 1 -q:v 3 "pictures/$1-w.jpg"
  for size in "y 1280" "x 800" "m 320"; do
    read -r type side <<<"$size"
    ffmpeg "${quiet[@]}" -i "pictures/$1-w.jpg" -vf "scale='if(gt(iw,ih),$side,-2)':'if(gt(iw,ih),-2,$side)'" -q:v 3 "pictures/$1-$type.jpg"
  done
}
picture panorama 2560x520
picture tower 520x2560

# More voice messages, and sounds of animated emoji.
for voice in "hello 3 180" "story 9 150"; do
  read -r name seconds pitch <<<"$voice"
  ffmpeg "${quiet[@]}" -f lavfi \
    -i "aevalsrc='0.4*sin(2*PI*t*($pitch+60*sin(7*t)))*abs(sin(4*t))*abs(cos(0.7*t))':duration=$seconds" \
    -ac 1 -c:a libopus -b:a 12k "sounds/$name.ogg"
done
ffmpeg "${quiet[@]}" -f lavfi -i "aevalsrc='0.8*sin(2*PI*55*t)*(exp(-14*mod(t,0.8))+exp(-14*abs(mod(t,0.8)-0.2)))':duration=1.6" \
  -ac 1 -c:a libopus -b:a 12k sounds/heartbeat.ogg
ffmpeg "${quiet[@]}" -f lavfi -i "aevalsrc='0.6*(random(0)-0.5)*exp(-9*t)+0.3*sin(2*PI*t*(900+500*t))*exp(-5*t)':duration=0.8" \
  -ac 1 -c:a libopus -b:a 12k sounds/popper.ogg

# The GIFs that a search finds.
rm -f gifs/*.mp4
for name in balloons bounce clock dance duck heartbeat night pinwheel rainbow sunrise waves; do
  node frames.mjs "$name" | ffmpeg "${quiet[@]}" -f rawvideo -pixel_format rgb24 -video_size 240x180 -framerate 12 -i - \
    -pix_fmt yuv420p -c:v libx264 -preset veryslow -crf 33 -an -movflags +faststart "gifs/$name.mp4"
done
