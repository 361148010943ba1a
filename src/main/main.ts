console.log('Strovia');
