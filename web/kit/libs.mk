# Builds the kit's libraries side by side, each after those that it needs; libs.sh knows how. The slow ones come first.
libraries := openssl protobuf ffmpeg freetype sndfile harfbuzz sqlite jpeg opus flac vorbis ogg mpg123 png webp zstd zlib \
    fmt lua json qrencode unibreak browser
all: $(libraries:%=built/%)
$(libraries:%=built/%): built/c++
built/png: built/zlib
built/freetype: built/png
built/harfbuzz: built/freetype
built/vorbis built/flac: built/ogg
built/sndfile: built/vorbis built/flac built/opus built/mpg123

built/%:
	@echo "$$(ls built | wc -l) of $(words c++ $(libraries)) are ready; now comes $* …" >&2
	@bash $(dir $(lastword $(MAKEFILE_LIST)))libs.sh $*
	@touch $@
