// The router takes each file it is given for a page, and app/ also holds modules. Pages are the lower-case files.
export const pages = require.context('..', true, /^\.\/(?:\([a-z]+\)\/)?[a-z_-]+\.tsx$/);
