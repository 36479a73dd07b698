#pragma once

#include <string_view>

/** What the words in a track's name tell about it. To teach the program another word, add it to a row that says what it means. */
namespace tarnik::keywords
{

/** Where the words of a row count. */
enum class Place
{
    anywhere, ///< also within another word
    compound, ///< the same; but among singers only by themselves, for their names may hold them: "Ferhat", "Bassam"
    word, ///< as words of their own
    numbered ///< the same, and one letter may follow their number ("sub2a")
};

/** What words tell besides a role. */
enum class Meaning
{
    onlyRole,
    sendEffect,
    click,
    cue, ///< what else is only for those who play along
    mix,
    group,
    acapella,
    beat, ///< all instruments are in this track, so what lies beside it is sung
    accompaniment, ///< enough for singers without any other instrument
    singing, ///< a voice beside vocals; elsewhere a part of the song, a melody, a saxophone or a doubled guitar
    alsoSinging ///< no instrument beside vocals: singers add it to their words, or are called so ("Lead Dbl", "Tom")
};

struct Row
{
    std::string_view role; ///< empty when the words tell none by themselves
    Place place;
    std::u32string_view words; ///< in small letters without accents, but for "ä", "ö" and "ü"
    Meaning meaning = Meaning::onlyRole;
};

using enum Place;
using enum Meaning;

// clang-format off

/** The first row with a word of the name gives its role. */
inline constexpr Row roleWords[] {
    { "fx",    anywhere, U"reverb, verb, ambience, chamber, plate, delay, echo, return, print", sendEffect },
    { "fx",    compound, U"hall, spring, emt, send", sendEffect },

    { "kick",  anywhere, U"kick, bassdrum, bass drum" },
    { "kick",  word,     U"bd, kik, bombo, bumbo, cassa, grosse caisse" },

    { "bass",  compound, U"bass, subbass, midbass, synthbass, 808bass, doublebass, kontrabass, contrabass, ebass" },
    { "bass",  compound, U"bassline, bassloop, bassdi, bassamp" },
    { "bass",  numbered, U"sub, 808, 303, bajo, contrabajo, baixo" },

    { "drums", numbered, U"drum, drumloop, schlagzeug, bateria, batterie, batteria, fill, fills, snap, clap, handclap" },
    { "drums", numbered, U"snare, snareclap, snr, sn, sd, caja, caixa, caisse claire, tarola, redoblante, rullante" },
    { "drums", numbered, U"rim, rimshot, stick, sidestick, standtom, hängetom, racktom, floortom" },
    { "drums", numbered, U"tom", alsoSinging },

    { "perc",  anywhere, U"cymbal, crash, conga, bongo, wooden, cowbell" },
    { "perc",  compound, U"hat, hihat, hatloop, openhat, closedhat, ride, shake, shaker, tamb, tambourine, tamburin" },
    { "perc",  compound, U"perc, percussion, percloop" },
    { "perc",  word,     U"hh, ch, oh, ohl, ohr, tops, toploop, becken, platillos, piatti, perx, gong, taiko" },
    { "perc",  word,     U"timpani, anvil, tabla, djembe, clave, claves, woodblock, triangle, timbale, timbales" },
    { "perc",  word,     U"cajon, rainstick, cabasa, maraca, pandeiro" },

    { "harm",  word,     U"instrumental, no vocal", beat }, // "Instrumental_Kim_Vocal_2" was made by a model for vocals
    { "harm",  anywhere, U"novocal", beat },
    { "off",   word,     U"vocal cue, cue vocal", cue },

    { "vocal", anywhere, U"vocal, vox, gesang" },
    { "vocal", numbered, U"voc, bv, bgv, choir, chant, adlib, ad lib, aah, ooh" },
    { "vocal", numbered, U"stimme, hauptstimme, zweitstimme, chor, voz, voces, coro, voix, choeur" },
    { "vocal", numbered, U"voce, voci, cori, kinderchor, frauenchor, männerchor" },
    { "vocal", numbered, U"singer, rapper, freestyle, spoken, shout" },
    { "vocal", numbered, U"backing", singing },
    { "vocal", numbered, U"acap, acapella, cappella, acappella", acapella },

    { "fx",    word,     U"fx, sfx, effect, riser, sweep, impact, noise, downlift, downlifter, uplift, uplifter" },
    { "fx",    word,     U"whoosh, woosh, atmos, atmosphere, glitch, hiss, swell, release, blaster, boom" },
    { "fx",    word,     U"dub", alsoSinging },

    { "harm",  numbered, U"lead", alsoSinging },
    { "harm",  numbered, U"harmony", singing },
    { "harm",  numbered, U"melody, melodies, melodics, chord, arp, pluck, pad, fläche, flaeche, p&b, synth, synthesizer" },
    { "harm",  numbered, U"saw, wavetable, moog, minimoog, juno, jupiter, prophet, ob, oberheim, korg, udo, quanta" },
    { "harm",  numbered, U"key, keyboard, klavier, clavier, teclado, tastiera, tastiere, piano", accompaniment },
    { "harm",  numbered, U"organ, orgel, orgue, organo, harmonium, ep, rhodes", accompaniment },
    { "harm",  anywhere, U"guitar, gitar", accompaniment },
    { "harm",  numbered, U"gtr, git, chitarra, eg, egt, egtr, ag, strat, tele, steel, ukulele, ukelele", accompaniment },
    { "harm",  numbered, U"wurli, wurlitzer, hammond, leslie, mellotron, clav, clavinet, celesta, banjo, mandolin" },
    { "harm",  anywhere, U"violin, violon, trumpet, trompet, clarinet, klarinet, saxoph, saxof" },
    { "harm",  anywhere, U"flute, flauta, flauto, flöte, accordion, accordeon, acordeon, akkordeon, oboe" },
    { "harm",  numbered, U"sitar, koto, dulcimer, string, fiddle, geige, viola, bratsche, cello, streicher, cordes, cuerdas" },
    { "harm",  numbered, U"archi, harp, harfe, harpe, arpa, brass, bläser, cornet, tromba, trombone" },
    { "harm",  numbered, U"posaune, tuba, horn, sax, woodwind, fagott, harmonica, melodica, stylophone, bell, chime" },
    { "harm",  numbered, U"musicbox, marimba, kalimba, xylophone, vibes, vibraphone, glock, glockenspiel" },
};

/** These count where none of those stands in the name: "Kick Click" is a kick. */
inline constexpr Row otherWords[] {
    { "perc",  word,     U"overhead, overheads" },
    { "drums", word,     U"room, drumkit, kit, drummer" },
    { "off",   word,     U"click, klick, clic, claqueta, metronom, metronome, metronomo", click },
    { "off",   word,     U"guide, guia, guida, count, countin, countoff, ref, reference, talkback, cue", cue },
    { "off",   word,     U"timecode, smpte, ltc", cue },
    { "vocal", word,     U"soprano, sopran, kids, children, kinder" },
    { "vocal", numbered, U"bg", singing },
    { "vocal", word,     U"rap, verse, refrain, strophe, couplet, verso, estrofa, estribillo", singing },
    { "vocal", word,     U"refrao, strofa, ritornello", singing },
    { "",      word,     U"hook, chorus, harm, harmonies, armonia, alto, tenor, growls, scream, double, dbl", singing },
    { "",      word,     U"mc, gang, hum, grito, doblaje, doppler, dopplung", singing },
    { "vocal", word,     U"topline", singing },
    { "harm",  word,     U"type beat, prod, instru, karaoke, playback", beat },
    { "harm",  anywhere, U"typebeat, prodby", beat },
    { "",      word,     U"beat, base, music", beat },
    { "off",   word,     U"master, summe, sum, mixdown, bounce, preview", mix },
    { "off",   word,     U"gruppe, group, bus", group },
    { "fx",    word,     U"build" },
};

// clang-format on

/** What tells a main from a secondary track, exactly as it stands here. */
inline constexpr std::u32string_view mainWords = U"main, hook, haupt";
inline constexpr std::u32string_view secondaryWords =
    U"ad lib, ad libs, adlib, adlibs, bv, bvs, bgv, bgvs, bg, bgs, backing, doubles, double, dbl, "
    U"zweite stimme, zweitstimme, segunda voz, add, rep, alt, extra, spare, ghost";

} // namespace tarnik::keywords
